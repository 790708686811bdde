/*
 * Lists the fields of an effect row and builds the address of its picture or skeleton.
 */
#include "game/Tables/Config/Battle/EffectConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(EffectConfig, SerializationConfigBase, effectStr, colliderInGameType, radius, colliderWidth,
              colliderHight, colliderCenterPointX, colliderCenterPointY, maxNeighbors, neighborDist, agentRadius,
              annulusObst, timeHorizon, timeObst, arriveDist, width, hight, horizontal, vertical, materialID,
              dynamicMode, animTotalTime, layerMode, layerFix, fixOffY, renderQueue, anchorX, anchorY, useSpine,
              spineScale, spineXOffset, spineYOffset)

CONFIG_TABLE(EffectsDataConfig, "特效表")

std::string EffectConfig::effect() const {
    // The row holds a bare name, without folder or ending: "fire" becomes
    // "Assets/AddressData/VK_Effect/fire.png", or
    // "Assets/AddressData/Prefabs/InBattleSpine/fire.xml" with useSpine.
    return useSpine ? "Assets/AddressData/Prefabs/InBattleSpine/" + effectStr + ".xml"
                    : "Assets/AddressData/VK_Effect/" + effectStr + ".png";
}

/*
 * Supplies a form with 100 slots, each a picture with an icon and a text, both as a template and
 * as a class that binds to its nodes. The names in the template must match the paths of the lists,
 * where {0} stands for 1 to 100.
 */
#pragma once

#include "engine/Scene/Template.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"

// A form of 300 nodes; Base is the kind of form.
template <class Base>
class CrowdedForm : public Base {
public:
    Engine::BoundList<Engine::Text> m_Counts{this, "m_Slot{0}/m_Count", 1, 100};
    Engine::BoundList<Engine::Image> m_Slots{this, "m_Slot{0}", 1, 100};
    Engine::BoundList<Engine::Image> m_Icons{this, "m_Slot{0}/m_Icon", 1, 100};
};

inline Engine::Ref<Engine::Template> CrowdedTemplate() {
    std::string xml = "<Image name='CrowdedForm' at='fill' Style='Screen'><GridLayout/>";
    for (int i = 1; i <= 100; ++i)
        xml += "<Image name='m_Slot" + std::to_string(i)
               + "' Style='Slot'><Image name='m_Icon' at='fill'/><Text name='m_Count' at='bottom' size='90,30'>7</Text></Image>";
    return Engine::Template::Read(Engine::Xml::Parse(xml + "</Image>"), "bench");
}

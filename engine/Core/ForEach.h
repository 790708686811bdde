#pragma once

// ENGINE_FOR_EACH(macro, self, a, b, c) writes macro(self, a) macro(self, b) macro(self, c), for up to 340 names.
#define ENGINE_PARENS ()
#define ENGINE_SCAN(...) ENGINE_SCAN3(ENGINE_SCAN3(ENGINE_SCAN3(ENGINE_SCAN3(__VA_ARGS__))))
#define ENGINE_SCAN3(...) ENGINE_SCAN2(ENGINE_SCAN2(ENGINE_SCAN2(ENGINE_SCAN2(__VA_ARGS__))))
#define ENGINE_SCAN2(...) ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(__VA_ARGS__))))
#define ENGINE_SCAN1(...) ENGINE_SCAN0(ENGINE_SCAN0(ENGINE_SCAN0(ENGINE_SCAN0(__VA_ARGS__))))
#define ENGINE_SCAN0(...) __VA_ARGS__
#define ENGINE_FOR_EACH(macro, self, ...) __VA_OPT__(ENGINE_SCAN(ENGINE_FOR_EACH_STEP(macro, self, __VA_ARGS__)))
#define ENGINE_FOR_EACH_STEP(macro, self, first, ...) \
    macro(self, first) __VA_OPT__(ENGINE_FOR_EACH_AGAIN ENGINE_PARENS(macro, self, __VA_ARGS__))
#define ENGINE_FOR_EACH_AGAIN() ENGINE_FOR_EACH_STEP

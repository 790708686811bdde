/*
 * Runs processor chains whose jobs each append one letter to a shared string, so the text tells
 * which processors ran and in what order. A Note hands its letter to the job when it is prepared
 * and keeps the delta it got. Ran() takes the text away, which leaves it empty for the next run.
 */
#include "game/World/Avoidance/Processors.h"

#include "tests/Workers.h"

using namespace Varnok;

namespace {

std::string s_ran;

struct NoteJob {
    char name = 0;
    void Execute() const { s_ran += name; }
};

class Note : public Processor<NoteJob> {
public:
    explicit Note(char name) : Name(name) {}
    char Name;
    float Delta = -1;

private:
    void Prepare(NoteJob& job, float delta) override {
        job.name = Name;
        Delta = delta;
    }
};
struct Other : Note {
    using Note::Note;
};

std::string Ran() {
    return std::exchange(s_ran, {});
}

}  // namespace

TEST(ProcessorsTest, AChainRunsWhatIsEnabledInOrder) {
    s_ran.clear();
    ProcessorChain chain, nested;
    Note a('a'), b('b'), c('c');
    Other d('d');
    chain.Add(a);
    chain.Add(nested);
    chain.Add(c);
    // Index 10 lies beyond the three children, and d simply ends up last.
    chain.Insert(10, d);
    // Though b is added last of all, it runs second, at the place of its chain.
    nested.Add(b);
    for (const int workers : {1, 4}) {
        const Workers team(workers);
        chain.Run(1);
        EXPECT_EQ(Ran(), "abcd");
    }
    b.SetEnable(false);
    chain.Schedule(1);
    EXPECT_TRUE(nested.IsCompoundEmpty());
    // Between Schedule and Complete the set of enabled processors is fixed.
    EXPECT_THROW(a.SetEnable(false), std::logic_error);
    chain.Complete();
    EXPECT_EQ(Ran(), "acd");
    EXPECT_FALSE(chain.TryComplete());

    EXPECT_EQ(b.TryGetFirstInCompound<Note>(false), &b);  // the first child looks from the last one on
    EXPECT_EQ(c.TryGetFirstInCompound<Note>(false), &a);
    EXPECT_EQ(c.TryGetFirstInCompound<Note>(true), &b);
    EXPECT_EQ(c.TryGetFirstInCompound<Other>(true), nullptr);
    EXPECT_EQ(chain.Remove(a), &a);
    EXPECT_EQ(a.GetCompound(), nullptr);
    EXPECT_EQ(d.GetCompoundIndex(), 2);
}

TEST(ProcessorsTest, TimeThatPassesDuringARunCountsForTheNext) {
    ProcessorChain chain;
    Note note('n');
    chain.Add(note);
    std::vector<float> deltas;
    for (const float delta : {1.0f, 2.0f, 4.0f}) {
        chain.Schedule(delta);
        chain.Schedule(delta);  // it still runs
        chain.Complete();
        deltas.push_back(note.Delta);
    }
    // A chain's children are a run behind.
    EXPECT_THAT(deltas, testing::ElementsAre(0, 1, 3));
}

#pragma once

#include "Career/ScriptedPlayer.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The real game of a title in the hands of the scripted player, from a fresh folder and without a screen.
//
//     Playthrough game("Brevantor", seed);
//     game.PlayUntil(&Playthrough::IsStoryOver);
//
// It throws std::runtime_error, telling where he is, as soon as a problem is logged, a balance falls below zero, a win
// is lost or paid twice, or the next win is overdue.
//
// Three variables of the environment help to see what happens:
//   CAREER_PICTURES  a folder that gets a picture every ten seconds
//   CAREER_SAVES     a folder that gets the player's files after every win
//   CAREER_FROM      one of those, to begin with in place of a fresh folder
class Playthrough {
public:
    struct Win {
        int id = 0;         // Of the mission.
        double seconds = 0; // Since the win before, or the last start.
        int pay = 0;        // 0 while it is not collected.
    };

    // Remote values of its own, as JSON, may let advertisements come by themselves.
    Playthrough(std::string title, unsigned seed, std::string remoteValues = {});
    ~Playthrough();

    static bool IsStoryOver();

    // Until the next start, on a phone of so many pixels.
    void PlayByThumbs(int width, int height);
    // The player acts, and a frame passes.
    void Step();
    // He keeps his hands off, so that somebody else can play.
    void PassFrame();
    // As testers can, in the middle of play.
    void RestartServices();
    void PlayUntil(const std::function<bool()>& isDone);
    // Until he has won so many more missions, and has collected the pay.
    void WinMissions(int count);
    // Quits the game where it stands, and starts a new one on the same folder, with a player who remembers nothing.
    void Restart();
    // The same without a word, as phones end games that nobody looks at.
    void Kill();

    // The time, the mission and the place, for a message.
    std::string Situation() const;

    // What he may take from one win to the next, by the id of the mission.
    std::function<double(int id)> allowedSeconds = [](int) { return 600; };
    std::string destination; // As ScriptedPlayer's.

    // What has happened so far, over all starts.
    std::vector<Win> wins;
    std::map<std::string, std::ptrdiff_t> bought; // Vehicles, with the missions that he had won by then.
    int losses = 0;
    double seconds = 0;
    double lastFrameCost = 0; // Seconds that this machine took for the game's frame, without the player's thinking.

private:
    class Session;

    void Start();
    void RunFrame();
    void KeepBooks();
    void Check();
    void LeaveTraces();

    const std::string title;
    const unsigned seed;
    const std::string remoteValues;
    std::filesystem::path folder;
    std::unique_ptr<Session> session;
    unsigned starts = 0;
    int missionId = 0;                      // Live last.
    std::map<std::string, bool> untoldWins; // By the world.
    bool isPageUnpaid = false;              // The game was killed under it.
    double lastWinOrStart = 0;
    double nextPictureTime = 0;
    std::size_t winsSaved = 0;
};

import type { SpanScrambleTeam, SpanScrambleRoundWon } from '../../../shared/records/gameMessages.ts';
import { teamWins } from '../../../shared/widgets/teamWins.ts';
import {
  createScaledBox,
  find,
  registerRestorableState,
  mixHex,
  on,
  runNowAndOnResize,
  particles,
  readSettings,
} from '../../kit/kit.ts';
import { createWinEffect } from './winEffect.ts';
import { createStreakFlame } from './flame.ts';
import { createLeadCrown } from './leadCrown.ts';
import {
  type Side,
  getWinStreakShownWithFlame,
  getLeader,
  createScoreOfBothTeams,
  addWinToScore,
} from './score.ts';
import { createTeamPanel } from './teamPanel.ts';

const SIDES = [0, 1] as const;
const config = readSettings(teamWins);
const teams: [SpanScrambleTeam, SpanScrambleTeam] = [
  { name: config.nameA, color: config.colorA },
  { name: config.nameB, color: config.colorB },
];

const { scale } = createScaledBox(find('.frame'), {
  width: teamWins.width,
  height: teamWins.height,
  fillsWindow: true,
});
const board = find('.board');
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 220, scale });
const teamElements = [...document.querySelectorAll<HTMLElement>('.half')];
// When a team's number of wins gets another digit, it becomes wider: place the crown at its edge again.
const teamPanels = teamElements.map((element) => createTeamPanel(element, () => crown.placeCrown(true)));
const flames = [...document.querySelectorAll<HTMLElement>('.flame')].map((element) =>
  createStreakFlame(element, particleField),
);
const crown = createLeadCrown(find('.crown'), teamPanels);
const playWinEffect = createWinEffect(board, teamElements, particleField);
let score = createScoreOfBothTeams(config.a, config.b);

const paint = (): void => {
  for (const side of SIDES) teamPanels[side]?.setTeam(teams[side].name, teams[side].color);
  const [left, right] = teams.map(({ color }) => mixHex(color, '#000000', 0, '#282828')) as [string, string];
  board.style.setProperty('--lip', mixHex(mixHex(left, right, 0.5), '#000000', 0.28));
};

const showLead = (isAnimated: boolean): void => {
  const leader = config.lead ? getLeader(score) : null;
  for (const side of SIDES)
    teamElements[side]?.classList.toggle('trails', leader !== null && leader !== side);
  crown.moveTo(leader, isAnimated);
};

const addWin = (side: Side): void => {
  score = addWinToScore(score, side);
  teamPanels[side]?.flipToWins(score.wins[side]);
  playWinEffect(side, teams[side].color);
  if (config.streak) for (const team of SIDES) flames[team]?.(getWinStreakShownWithFlame(score, team));
  showLead(true);
};

board.classList.toggle('nameless', !config.names);
paint();
for (const side of SIDES) teamPanels[side]?.showWins(score.wins[side]);
showLead(false);
runNowAndOnResize(() => {
  for (const panel of teamPanels) panel.fit();
  crown.placeCrown(false);
});

/**
 * The names and colors that the game has sent. They replace those of the settings, until the streamer changes
 * the settings.
 */
let gameTeams: SpanScrambleRoundWon['teams'];
const typedTeams = [config.nameA, config.colorA, config.nameB, config.colorB].join('\n');
const applyGameTeams = (newTeams: SpanScrambleRoundWon['teams']): void => {
  if (!config.live || !Array.isArray(newTeams)) return;
  gameTeams = newTeams;
  for (const side of SIDES) {
    const { name, color = '' } = newTeams[side] ?? {};
    if (name) teams[side].name = String(name);
    if (/^#[\da-f]{6}$/i.test(color)) teams[side].color = String(color);
  }
  paint();
};

registerRestorableState({
  resetOnChangeOf: [config.a, config.b],
  save: () => ({ score }),
  restore(saved) {
    score = saved.score;
    for (const side of SIDES) {
      teamPanels[side]?.showWins(score.wins[side]);
      if (config.streak) flames[side]?.(getWinStreakShownWithFlame(score, side));
    }
    showLead(false);
  },
});
registerRestorableState({
  resetOnChangeOf: [typedTeams],
  isKeptNextEvening: true,
  save: () => gameTeams,
  restore: applyGameTeams,
});
on('bridgeWin', (win) => {
  if (!win) return;
  applyGameTeams(win.teams);
  if (config.autowin && (win.side === 0 || win.side === 1)) addWin(win.side);
});

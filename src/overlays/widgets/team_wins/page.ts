import type { BridgeTeam, BridgeWin } from '../../../shared/records/relays.ts';
import { teamWins } from '../../../shared/widgets/teamWins.ts';
import { createDesignBox, find, persistState, mixHex, on, onLayout, particles, readSettings } from '../../kit/kit.ts';
import { clashOn } from './clash.ts';
import { flame } from './flame.ts';
import { leadCrown } from './leadCrown.ts';
import { type Side, heatOf, leaderOf, newScore, withWin } from './score.ts';
import { teamHalf } from './teamHalf.ts';

const SIDES = [0, 1] as const;
const config = readSettings(teamWins);
const teams: [BridgeTeam, BridgeTeam] = [
  { name: config.nameA, color: config.colorA },
  { name: config.nameB, color: config.colorB },
];

const { scale: k } = createDesignBox(find('.frame'), { width: teamWins.width, height: teamWins.height, fillsFrame: true });
const board = find('.board');
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 220, scale: k });
const parts = [...document.querySelectorAll<HTMLElement>('.half')];
// A number with one more digit takes more room: the crown glides along.
const halves = parts.map((part) => teamHalf(part, () => crown.follow(true)));
const flames = [...document.querySelectorAll<HTMLElement>('.flame')].map((part) => flame(part, field));
const crown = leadCrown(find('.crown'), halves);
const clash = clashOn(board, parts, field);
let score = newScore(config.a, config.b);

const paint = (): void => {
  for (const side of SIDES) halves[side]?.paint(teams[side].name, teams[side].color);
  const [left, right] = teams.map(({ color }) => mixHex(color, '#000000', 0, '#282828')) as [string, string];
  board.style.setProperty('--lip', mixHex(mixHex(left, right, 0.5), '#000000', 0.28));
};

const showLead = (isAnimated: boolean): void => {
  const leader = config.lead ? leaderOf(score) : null;
  for (const side of SIDES) parts[side]?.classList.toggle('trails', leader !== null && leader !== side);
  crown.give(leader, isAnimated);
};

const addWin = (side: Side): void => {
  score = withWin(score, side);
  halves[side]?.turnTo(score.wins[side]);
  clash(side, teams[side].color);
  if (config.streak) for (const team of SIDES) flames[team]?.(heatOf(score, team));
  showLead(true);
};

board.classList.toggle('nameless', !config.names);
paint();
for (const side of SIDES) halves[side]?.write(score.wins[side]);
showLead(false);
onLayout(() => {
  for (const half of halves) half.fit();
  crown.follow(false);
});

/** Names and colors as the game tells them, until the streamer types others */
let told: BridgeWin['teams'];
const typed = [config.nameA, config.colorA, config.nameB, config.colorB].join('\n');
const takeTeams = (next: BridgeWin['teams']): void => {
  if (!config.live || !Array.isArray(next)) return;
  told = next;
  for (const side of SIDES) {
    const { name, color = '' } = next[side] ?? {};
    if (name) teams[side].name = String(name);
    if (/^#[\da-f]{6}$/i.test(color)) teams[side].color = String(color);
  }
  paint();
};

persistState({
  dependsOn: [config.a, config.b],
  save: () => ({ score }),
  restore(last) {
    score = last.score;
    for (const side of SIDES) {
      halves[side]?.write(score.wins[side]);
      if (config.streak) flames[side]?.(heatOf(score, side));
    }
    showLead(false);
  },
});
persistState({ dependsOn: [typed], outlivesEvening: true, save: () => told, restore: takeTeams });
on('bridgeWin', (win) => {
  if (!win) return;
  takeTeams(win.teams);
  if (config.autowin && (win.side === 0 || win.side === 1)) addWin(win.side);
});

import type { BridgeTeam } from '../../../shared/records/relays.ts';
import { teamWins } from '../../../shared/widgets/teamWins.ts';
import { designBox, find, mixHex, on, onLayout, particles, settings } from '../../kit/kit.ts';
import { clashOn } from './clash.ts';
import { flame } from './flame.ts';
import { leadCrown } from './leadCrown.ts';
import { type Side, heatOf, leaderOf, newScore, withWin } from './score.ts';
import { teamHalf } from './teamHalf.ts';

const SIDES = [0, 1] as const;
const config = settings(teamWins);
const teams: [BridgeTeam, BridgeTeam] = [
  { name: config.nameA, color: config.colorA },
  { name: config.nameB, color: config.colorB },
];

const { k } = designBox(find('.frame'), { width: teamWins.width, height: teamWins.height, fills: true });
const board = find('.board');
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 220, k });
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

on('bridgeWin', (win) => {
  if (!win) return;
  if (config.live && Array.isArray(win.teams)) {
    for (const side of SIDES) {
      const told = win.teams[side];
      if (told?.name) teams[side].name = String(told.name);
      if (/^#[\da-f]{6}$/i.test(told?.color ?? '')) teams[side].color = String(told?.color);
    }
    paint();
  }
  if (config.autowin && (win.side === 0 || win.side === 1)) addWin(win.side);
});

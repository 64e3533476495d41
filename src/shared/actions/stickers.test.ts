import { expect, test } from 'vitest';
import { actionStickerFor, hasStickers, STAR_STICKER, stickerChoices, stickerFor } from './stickers.ts';

const t = Object.assign((key: string) => key.replace(/.*\.(\w+)\.label$/, 'the $1'), {
  has: (key: string): key is string => key.startsWith('actions.'),
});
const getLabels = (gameId: string) => stickerChoices(t, gameId).map(({ label }) => label);

test.each([
  // The action has its own sticker.
  ['ollies-stack', 'cupid', 'stickers/ollies-stack/heal.png'],
  // The action uses the sticker of its animation.
  ['ollies-stack', 'dmg1', 'stickers/ollies-stack/hammer.png'],
  // The game uses the stickers of another game.
  ['kite-loop-versus', 'bubble', 'stickers/kite-loop/bubble.png'],
  ['kite-loop-versus', 'bubble_a', 'stickers/kite-loop/bubble.png'],
  ['spiral-plunge-versus', 'save_b', 'stickers/spiral-plunge/smashback.png'],
  // The action has no sticker, so it gets the star.
  ['pixie-climb', 'lightning', STAR_STICKER],
  ['pixie-climb', 'toString', STAR_STICKER],
  ['coin-ledger', 'rose', STAR_STICKER],
  ['constructor', 'name', STAR_STICKER],
])('in %s, the action %s has the sticker %s', (gameId, actionId, path) => {
  expect(actionStickerFor(gameId, actionId)).toBe(path);
});

test('an animation only has a sticker of the same name', () => {
  expect(stickerFor('ollies-stack', 'cupid')).toBe('stickers/ollies-stack/heal.png');
  expect(stickerFor('ollies-stack', 'dmg1')).toBe(STAR_STICKER);
});

test('the choices are the stickers of all animations, or else of all actions, then further ones and the star', () => {
  expect(getLabels('pixie-climb').join(', ')).toBe(
    'the rainbow, the eagle, the fairy, the trollfoot, the dragon, the reaper, the lightning, the spellbook, ' +
      'the mimic, the giant, the catch, the cheer, the heckle',
  );
  expect(getLabels('ram-rodeo').join(', ')).toBe(
    'the nitro, the bumper, the shockwave, the giant, the wrecking, the meteor, the king, the join, actions.stickers.star',
  );
});

test('two animations with the same sticker are one choice, with the first label', () => {
  expect(getLabels('dawnrun-town')).toContain('the jetpack');
  expect(getLabels('dawnrun-town')).not.toContain('the cheer');
});

test.each(['coin-ledger', 'playground', ''])('the game "%s" only has the star', (gameId) => {
  expect(hasStickers(gameId)).toBe(false);
  expect(stickerChoices(t, gameId)).toEqual([{ label: 'actions.stickers.star', src: STAR_STICKER }]);
});

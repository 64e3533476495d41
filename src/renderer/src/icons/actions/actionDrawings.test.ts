/*
 * Renders action icons to markup strings and checks the set of drawings through them: which
 * animations lack one, which drawings look the same, and which shapes and colors they use. An
 * unknown key renders the placeholder, so comparing with `PLACEHOLDER` shows whether a key has a
 * drawing.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { actionAnims, customAnimations, iconAnimFor } from '../../../../shared/actions/builtInActions.ts';
import { ActionIconArt } from './ActionIconArt.tsx';
import { ACTION_DRAWINGS, DRAWING_FILES } from './actionDrawings.ts';

const draw = (anim?: string, className?: string) =>
  renderToStaticMarkup(createElement(ActionIconArt, { anim, className }));
/**
 * Rendered with the default class. Only icons drawn without a `className` can be compared with it.
 */
const PLACEHOLDER = draw();

/** Animations without a drawing, by game. */
const UNDRAWN: Record<string, string> = {
  'wire-snip': 'bucket torch detonator chain save',
  'coat-the-lot': 'mud graffiti touchup balloon washout coat-crew coat-welcome',
  'sip-the-lot': 'cloud firetruck tanker pelican camel pump brimswell sip-welcome',
  'pony-derby': 'trot gallop charge pegasus victory derby-sprint derby-stampede',
  'twin-stacks': 'slab storey pillar wreck topout stacks-crate stacks-boost stacks-crane stacks-golden',
  'trim-the-lot': 'toupee tonic ray bots miracle trim-welcome',
  'buff-the-lot': 'seal polishcrew',
  'glint-trail': 'honk drones carrier blimp jam inspector trophy',
};

test('every animation in Studio has a drawing, except for those listed in UNDRAWN', () => {
  const undrawn = Object.fromEntries(
    [...customAnimations].flatMap(([gameId, animations]) => {
      const entries = [...(actionAnims.get(gameId)?.values() ?? [])];
      // Ids come from both the animations and the action entries, so one may occur twice. The set
      // below removes such repeats.
      const ids = [...animations.map(({ id }) => id), ...entries.map(({ anim }) => anim)].map((anim) =>
        iconAnimFor(gameId, anim),
      );
      const undrawnIds = new Set(ids.filter((id) => draw(id) === PLACEHOLDER));
      return undrawnIds.size ? [[gameId, [...undrawnIds].toSorted()]] : [];
    }),
  );
  // The comparison is exact in both directions: once an animation gets a drawing, its id must also
  // leave `UNDRAWN`. Sorting makes the order of ids irrelevant.
  expect(
    undrawn,
    'Add a drawing to one of the files in src/renderer/src/icons/actions, such as towers.ts, or name one in `iconKeys` in src/shared/actions/games/<game>.ts',
  ).toEqual(
    Object.fromEntries(Object.entries(UNDRAWN).map(([gameId, ids]) => [gameId, ids.split(' ').toSorted()])),
  );
});

test('all drawings are different, except for one that two animations share', () => {
  // Reads the separate files because the merged table would hide a key used in two of them. Here
  // it occurs twice and counts as a duplicate.
  const keys = DRAWING_FILES.flatMap(Object.keys);
  const keysByDrawing = new Map<string, string>();
  const duplicates = keys.filter((key) => {
    const drawing = draw(key);
    const isDuplicate = keysByDrawing.has(drawing);
    if (!isDuplicate) keysByDrawing.set(drawing, key);
    return isDuplicate;
  });
  expect(duplicates).toEqual(['firebird']);
  expect(draw('firebird')).toBe(draw('ascend'));
});

test('each drawing consists of 2 to 21 shapes with valid colors', () => {
  const invalidKeys = Object.keys(ACTION_DRAWINGS).filter((key) => {
    const drawing = draw(key);
    const shapes = drawing.match(/<(?:path|rect|circle|ellipse) /g) ?? [];
    // `slice(1)` skips the `fill="none"` of the `svg` element itself, which isn't a hex color.
    const colors = [...drawing.matchAll(/ (?:fill|stroke)="([^"]*)"/g)].slice(1).map(([, color]) => color);
    return (
      shapes.length < 2 ||
      shapes.length > 21 ||
      /<(?!\/|svg |g |path |rect |circle |ellipse )|NaN|undefined/.test(drawing) ||
      colors.some((color) => !/^#(?:[\da-f]{3}){1,2}$/.test(color ?? ''))
    );
  });
  expect(invalidKeys).toEqual([]);
});

test('keys must match exactly, and className replaces the default size', () => {
  // `toString` would find an inherited function if the lookup didn't check for own properties.
  for (const key of ['Hammer', 'hammer ', '', 'toString']) expect(draw(key)).toBe(PLACEHOLDER);
  expect(draw('hammer', 'size-8')).toBe(draw('hammer').replace('size-5', 'size-8'));
});

import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { actionAnims, customAnimations, iconAnimFor } from '../../../../shared/actions/builtInActions.ts';
import { ActionIconArt } from './ActionIconArt.tsx';
import { ACTION_DRAWINGS } from './actionDrawings.ts';

const draw = (anim?: string, className?: string) =>
  renderToStaticMarkup(createElement(ActionIconArt, { anim, className }));
const PLAIN = draw();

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

test('every animation that Studio shows has a drawing, but for the ones known to have none', () => {
  const undrawn = Object.fromEntries(
    [...customAnimations].flatMap(([gameId, animations]) => {
      const entries = [...(actionAnims.get(gameId)?.values() ?? [])];
      const ids = [...animations.map(({ id }) => id), ...entries.map(({ anim }) => anim)].map((anim) =>
        iconAnimFor(gameId, anim),
      );
      const without = new Set(ids.filter((id) => draw(id) === PLAIN));
      return without.size ? [[gameId, [...without].toSorted()]] : [];
    }),
  );
  expect(undrawn).toEqual(
    Object.fromEntries(Object.entries(UNDRAWN).map(([gameId, ids]) => [gameId, ids.split(' ').toSorted()])),
  );
});

test('no two drawings are alike, but for the one that two animations share', () => {
  const keys = Object.keys(ACTION_DRAWINGS);
  expect(keys).toHaveLength(268);
  const first = new Map<string, string>();
  const alike = keys.filter((key) => {
    const drawing = draw(key);
    const isKnown = first.has(drawing);
    if (!isKnown) first.set(drawing, key);
    return isKnown;
  });
  expect(alike).toEqual(['firebird']);
  expect(draw('firebird')).toBe(draw('ascend'));
});

test('a drawing is 2 to 21 flat shapes in colours of its own', () => {
  const odd = Object.keys(ACTION_DRAWINGS).filter((key) => {
    const drawing = draw(key);
    const shapes = drawing.match(/<(?:path|rect|circle|ellipse) /g) ?? [];
    const colours = [...drawing.matchAll(/ (?:fill|stroke)="([^"]*)"/g)].slice(1).map(([, colour]) => colour);
    return (
      shapes.length < 2 ||
      shapes.length > 21 ||
      /<(?!\/|svg |g |path |rect |circle |ellipse )|NaN|undefined/.test(drawing) ||
      colours.some((colour) => !/^#(?:[\da-f]{3}){1,2}$/.test(colour ?? ''))
    );
  });
  expect(odd).toEqual([]);
});

test('a key counts letter by letter, and a size of the caller replaces the usual one', () => {
  for (const key of ['Hammer', 'hammer ', '', 'toString']) expect(draw(key)).toBe(PLAIN);
  expect(draw('hammer', 'size-8')).toBe(draw('hammer').replace('size-5', 'size-8'));
});

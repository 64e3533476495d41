// @vitest-environment happy-dom
import type { Object3D } from 'three';
import { expect, test } from 'vitest';
import { createPuddle } from './puddle.ts';

const poseOf = (group: Object3D) => {
  const pose: number[] = [];
  group.traverseVisible(({ position, rotation, scale }) => {
    pose.push(...position.toArray(), rotation.x, rotation.y, rotation.z, ...scale.toArray());
  });
  return pose.map((value) => value.toFixed(4));
};

test('where less motion is asked for, an idle Puddle stands still and still waves', () => {
  // With this random number, the first blink comes after 3.9 seconds.
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true, random: () => 0.95 });
  const run = (seconds: number) => {
    for (let at = 0; at < seconds; at += 0.05) puddle.update(0.05);
    return poseOf(puddle.group);
  };
  const rest = run(2);
  expect(run(1)).toEqual(rest);
  puddle.gesture('wave');
  expect(run(0.5)).not.toEqual(rest);
});

test('a jumping Puddle takes its feet along', () => {
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true });
  const feet = puddle.group.children.filter(({ position }) => position.y === 0.07);
  expect(feet).toHaveLength(2);
  puddle.gesture('cheer');
  for (let at = 0; at < 4; at++) puddle.update(0.05);
  for (const foot of feet) expect(foot.position.y).toBeGreaterThan(0.1);
});

test('a sad Puddle frowns, silent and speaking', () => {
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true });
  const frowns = () => {
    for (let at = 0; at < 20; at++) puddle.update(0.05);
    const heights: number[] = [];
    puddle.group.traverseVisible(({ scale }) => void heights.push(scale.y));
    return heights.some((height) => height < 0);
  };
  const say = (emote: string) =>
    void puddle.speak({ id: emote, text: 'Ah', marks: [[0, 'A']], durMs: 60_000, emote }, null);
  puddle.emote('sad');
  expect(frowns()).toBe(true);
  say('sad');
  expect(frowns()).toBe(true);
  say('happy');
  expect(frowns()).toBe(false);
  puddle.dispose();
});

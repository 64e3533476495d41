// @vitest-environment happy-dom
import type { Object3D } from 'three';
import { expect, test } from 'vitest';
import { createPuddle } from './puddle.ts';

const getPose = (group: Object3D) => {
  const pose: number[] = [];
  group.traverseVisible(({ position, rotation, scale }) => {
    pose.push(...position.toArray(), rotation.x, rotation.y, rotation.z, ...scale.toArray());
  });
  return pose.map((value) => value.toFixed(4));
};

test('with reduced motion, an idle Puddle stands still, but its gestures still move', () => {
  // With 0.95, Puddle first blinks after 3.9 seconds, so it doesn't blink while the test compares its poses.
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true, random: () => 0.95 });
  const run = (seconds: number) => {
    for (let time = 0; time < seconds; time += 0.05) puddle.update(0.05);
    return getPose(puddle.group);
  };
  const restingPose = run(2);
  expect(run(1)).toEqual(restingPose);
  puddle.gesture('wave');
  expect(run(0.5)).not.toEqual(restingPose);
});

test('when Puddle jumps, its feet leave the ground', () => {
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true });
  const feet = puddle.group.children.filter(({ position }) => position.y === 0.07);
  expect(feet).toHaveLength(2);
  puddle.gesture('cheer');
  for (let frame = 0; frame < 4; frame++) puddle.update(0.05);
  for (const foot of feet) expect(foot.position.y).toBeGreaterThan(0.1);
});

test('a sad Puddle frowns, both silent and while speaking', () => {
  const puddle = createPuddle({ quality: 'low', isMotionReduced: true });
  const isFrowning = () => {
    for (let frame = 0; frame < 20; frame++) puddle.update(0.05);
    const heights: number[] = [];
    puddle.group.traverseVisible(({ scale }) => void heights.push(scale.y));
    return heights.some((height) => height < 0);
  };
  const speak = (emote: string) =>
    void puddle.speak({ id: emote, text: 'Ah', marks: [[0, 'A']], durMs: 60_000, emote }, null);
  puddle.emote('sad');
  expect(isFrowning()).toBe(true);
  speak('sad');
  expect(isFrowning()).toBe(true);
  speak('happy');
  expect(isFrowning()).toBe(false);
  puddle.dispose();
});

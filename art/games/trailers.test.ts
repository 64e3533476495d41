/*
 * Checks the finished trailer files in the assets folder against the recipes next to this test:
 * first their names, then the contents of each video.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';

const folder = new URL('../../src/renderer/src/assets/trailers/', import.meta.url);
const recipes = readdirSync(new URL('trailers/', import.meta.url))
  .map((file) => basename(file, '.ts'))
  .filter((name) => name !== 'times');

test('each trailer has a video and a picture of its first frame, and there are no other files', () => {
  const wanted = recipes.flatMap((game) => [`${game}.jpg`, `${game}.mp4`]);
  expect(readdirSync(folder).toSorted()).toEqual(wanted.toSorted());
});

test.each(recipes)(
  'the trailer of %s is small, has formats that the launcher plays, and starts with its index',
  (game) => {
    const film = readFileSync(new URL(`${game}.mp4`, folder));
    expect(film.length).toBeLessThan(2 * 1024 * 1024);
    expect(film.includes('avc1') && film.includes('mp4a')).toBe(true);
    // The index (`moov`) must precede the media data (`mdat`), so that a player can start before
    // it has read the whole film.
    expect(film.indexOf('moov')).toBeLessThan(film.indexOf('mdat'));
  },
);

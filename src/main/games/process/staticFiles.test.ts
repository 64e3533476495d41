import { resolve } from 'node:path';
import { expect, test } from 'vitest';
import { gameSchemeMimeType, mimeTypeOf, STATIC_MIME_TYPES } from './mimeTypes.ts';
import { injectBridgeScript, safeJoin } from './staticFiles.ts';

const TAG = '<script src="/_bridge.js"></script>';

test.each([
  ['<!doctype html><html lang="en"><head><title>', `<!doctype html><html lang="en"><head>${TAG}<title>`],
  ['<HTML><HEAD data-a="1"\n>x', `<HTML><HEAD data-a="1"\n>${TAG}x`],
  ['<html lang="en"><body>', `<html lang="en">${TAG}<body>`],
  ['<b>hi</b>', `${TAG}<b>hi</b>`],
])('the bridge script is added to %j before other scripts', (page, served) =>
  expect(injectBridgeScript(page)).toBe(served),
);

test.each([
  ['/a/b.png?v=2', 'a/b.png'],
  ['\\/a//./b.png#top', 'a/b.png'],
  ['a/../b.png', 'b.png'],
  ['/../secret', null],
  ['a\\..\\..\\secret', null],
  ['../root-of-others/x', null],
  ['', null],
  ['/?v=2', null],
])('the path %j refers to the file %j', (path, file) => {
  const root = resolve('/srv/root');
  expect(safeJoin(root, path)).toBe(file === null ? null : resolve(root, file));
});

test('the MIME type depends on the last extension, in upper or lower case', () => {
  expect(['a/PAGE.HTM', 'x.tar.json', 'a.js/readme', 'constructor', 'a.gltf'].map(mimeTypeOf)).toEqual([
    'text/html; charset=utf-8',
    'application/json; charset=utf-8',
    'application/octet-stream',
    'application/octet-stream',
    'application/octet-stream',
  ]);
  expect(Object.keys(STATIC_MIME_TYPES)).toHaveLength(25);
  expect(['a.gltf', 'a.JSON', 'constructor'].map(gameSchemeMimeType)).toEqual([
    'model/gltf+json',
    'application/json',
    'application/octet-stream',
  ]);
});

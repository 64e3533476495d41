import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { afterAll, expect, test } from 'vitest';

/**
 * A small project that is checked with the real configuration. A comment in a file names the rule that the
 * linter must report there.
 */
const FILES: Record<string, string> = {
  'src/shared/gift.ts': `import 'node:fs'; // no-restricted-imports`,
  'src/main/main.ts': `import '../overlays/kit/kit.ts'; // no-restricted-imports`,
  'src/main/egg.ts': `import { hen } from './hen.ts'; export const egg = () => hen; // no-cycle`,
  'src/main/hen.ts': `import { egg } from './egg.ts'; export const hen = () => egg; // no-cycle`,
  'src/overlays/kit/kit.ts': `export { on } from './stream/events.ts';`,
  'src/overlays/kit/stream/events.ts': `export const on = 1;`,
  'src/overlays/sounds/pack.ts': `export const pack = 1;`,
  'src/overlays/widgets/race/page.html': '',
  'src/overlays/widgets/race/page.ts': `import '../../kit/kit.ts'; import '../cars/car.ts'; import './track.ts';`,
  'src/overlays/widgets/race/track.ts': `import '../../../shared/gift.ts';`,
  'src/overlays/widgets/race/secondKit.ts': `import '../../kit/stream/events.ts'; // widget-imports`,
  'src/overlays/widgets/race/secondKit.test.ts': `import '../../kit/stream/events.ts';`,
  'src/overlays/widgets/race/soundPack.ts': `export * from '../../sounds/pack.ts'; // widget-imports`,
  'src/overlays/widgets/duel/page.ts': `import '../race/track.ts'; // widget-imports`,
  'src/overlays/widgets/cars/car.ts': `import '../../kit/kit.ts'; import '../../../models/modelRenderer.ts';`,
  'src/models/modelRenderer.ts': `import 'three'; import '../main/main.ts'; // no-restricted-imports`,
  'src/renderer/room.ts': `import './room3d.ts'; void import('./room3d.ts'); // only-when-drawn`,
  'src/renderer/types.ts': `import type { Scene } from 'three'; export type Room = Scene;`,
  'src/renderer/three.ts': `export * from '../models/modelRenderer.ts'; // only-when-drawn`,
  'src/renderer/room3d.ts': `import '../models/modelRenderer.ts'; import 'three';`,
};

const folder = mkdtempSync(join(tmpdir(), 'zanderloop-lint-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('the linter reports forbidden imports between folders, circular imports, second copies of the kit, and libraries that are loaded too early', () => {
  for (const [file, text] of Object.entries(FILES)) {
    mkdirSync(dirname(join(folder, file)), { recursive: true });
    writeFileSync(join(folder, file), text);
  }
  cpSync('.oxlintrc.json', join(folder, '.oxlintrc.json'));
  for (const rules of ['widgetImports.mjs', 'modelImports.mjs']) {
    cpSync(`scripts/lint/${rules}`, join(folder, 'scripts/lint', rules));
  }

  const oxlint = resolve('node_modules/oxlint/bin/oxlint');
  const { stdout } = spawnSync(process.execPath, [oxlint, '--format', 'json', 'src'], { cwd: folder });
  const { diagnostics } = JSON.parse(String(stdout)) as { diagnostics: { filename: string; code: string }[] };

  const foundProblems = diagnostics.map(({ filename, code }) => `${filename} ${/\((.+)\)/.exec(code)?.[1]}`);
  const expectedProblems = Object.entries(FILES).flatMap(([file, text]) => {
    const rule = / \/\/ (.+)$/.exec(text)?.[1];
    return rule ? [`${file} ${rule}`] : [];
  });
  expect(foundProblems.toSorted()).toEqual(expectedProblems.toSorted());
});

import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { expect, test } from 'vitest';

test.skipIf(process.platform === 'win32')(
  'after an interrupted installation, all packages are installed again',
  () => {
    const folder = mkdtempSync(join(tmpdir(), 'install-'));
    mkdirSync(join(folder, 'node_modules'));
    writeFileSync(join(folder, 'package.json'), '{ "engines": { "node": ">=18.0" } }');
    writeFileSync(join(folder, 'package-lock.json'), '{}');
    writeFileSync(join(folder, 'npm'), '#!/bin/sh\necho $1 > command', { mode: 0o755 });
    const script = `import(${JSON.stringify(new URL('ensurePackages.mjs', import.meta.url))}).then((it) => it.ensurePackages())`;
    execFileSync(process.execPath, ['--eval', script], {
      cwd: folder,
      env: { ...process.env, PATH: `${folder}${delimiter}${process.env.PATH}` },
    });
    expect(readFileSync(join(folder, 'command'), 'utf8')).toBe('ci\n');
    rmSync(folder, { recursive: true });
  },
);

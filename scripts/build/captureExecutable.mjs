import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * Called by electron-builder when the executable is complete and signed. Copies it under another name for the
 * capture window: streaming software lists windows by the name of their program.
 */
export default ({ appOutDir, packager }) =>
  copyFile(
    join(appOutDir, `${packager.appInfo.productFilename}.exe`),
    join(appOutDir, 'ZanderloopCapture.exe'),
  );

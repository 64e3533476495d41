import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * For the packer, once the executable has its icon, its fuses and its signature: the capture window's process is the
 * same program, under the name by which streaming software lists its window.
 */
export default ({ appOutDir, packager }) =>
  copyFile(
    join(appOutDir, `${packager.appInfo.productFilename}.exe`),
    join(appOutDir, 'ZanderloopCapture.exe'),
  );

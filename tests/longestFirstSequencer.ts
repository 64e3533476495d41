import { existsSync } from 'node:fs';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/**
 * Starts the longest test files first. Otherwise the other workers would be idle while the last one finishes.
 * `longestFiles` are paths from the project's folder.
 */
export const createLongestFirstSequencer = (longestFiles: readonly string[]) => {
  const missingFile = longestFiles.find((file) => !existsSync(new URL(`../${file}`, import.meta.url)));
  if (missingFile) throw new Error(`SLOWEST_FILES contains ${missingFile}, but there is no such file`);

  return class extends BaseSequencer {
    override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
      const sortedFiles = await super.sort(files);
      const filesToStartFirst = longestFiles.flatMap((file) =>
        sortedFiles.filter(({ moduleId }) => moduleId.endsWith(`/${file}`)),
      );
      return [...new Set([...filesToStartFirst, ...sortedFiles])];
    }
  };
};

import { BaseSequencer, type TestSpecification } from 'vitest/node';

/**
 * Starts the longest test files first. Otherwise the other workers would be idle while the last one finishes.
 */
export const createLongestFirstSequencer = (names: readonly string[]) =>
  class extends BaseSequencer {
    override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
      const sortedFiles = await super.sort(files);
      const longestFiles = names.flatMap((name) =>
        sortedFiles.filter(({ moduleId }) => moduleId.includes(`/${name}.test.ts`)),
      );
      return [...new Set([...longestFiles, ...sortedFiles])];
    }
  };

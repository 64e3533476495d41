import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Begun among the last, these files would keep everybody waiting. */
export const longestFirst = (names: readonly string[]) =>
  class extends BaseSequencer {
    override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
      const others = await super.sort(files);
      const longest = names.flatMap((name) =>
        others.filter(({ moduleId }) => moduleId.includes(`/${name}.test.ts`)),
      );
      return [...new Set([...longest, ...others])];
    }
  };

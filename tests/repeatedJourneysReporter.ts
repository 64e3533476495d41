import type { Reporter, TestCase } from 'vitest/node';

/** Whether the journey failed, was repeated, and then passed. */
const hasPassedWhenRepeated = (journey: TestCase): boolean => journey.diagnostic()?.flaky ?? false;

/**
 * Prints why a journey had to be repeated, and ends the report with the names of these journeys. Vitest itself
 * reports neither if the journey has then passed.
 */
export const repeatedJourneysReporter: Reporter = {
  onTestCaseResult(journey) {
    if (!hasPassedWhenRepeated(journey)) return;
    const { fullName, project } = journey;
    for (const error of journey.result().errors ?? [])
      project.vitest.logger.printError(error, { project, type: `Repeated: ${fullName}` });
  },
  onTestRunEnd(files) {
    const names = files
      .flatMap(({ children }) => [...children.allTests()])
      .filter(hasPassedWhenRepeated)
      .map(({ fullName, module }) => `"${fullName}" (${module.relativeModuleId})`);
    if (names.length > 0)
      console.log(`Journeys that failed at first, but passed when repeated: ${names.join(', ')}`);
  },
};

import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';

/** Lets tests make requests fail, and read which requests the launcher has sent. */
export const createTestControlsForRequests = ({ faultInjector: faults, requestLog }: LocalServicesContext) =>
  ({
    testControls: {
      /**
       * Delays, refuses or cuts off the next matching requests or socket events. `Fault` describes the
       * options.
       */
      addFault: faults.add,
      clearFaults: faults.clear,
      /**
       * Returns the logged requests of this name, such as "POST /api/gifts/ingest" or "/web-live
       * live:connect".
       */
      listRequests: requestLog.listRequests,
      /**
       * Resolves with the first request of this name whose body has the given fields. Waits for one if there
       * is none yet.
       */
      waitForRequest: requestLog.waitForRequest,
    },
  }) satisfies ServiceFeature;

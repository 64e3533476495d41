/*
 * Takes a report from the launcher, checks that it says enough, and saves it under a key made of
 * time and count.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';

const KINDS = ['bug', 'idea'];

/** Saves the feedback that streamers send, even while they are signed out. */
export const createFeedbackService = ({ store, accounts, now }: LocalServicesContext) => {
  const feedbackReports = store.getMap<object>('feedback');
  return {
    siteRoutes: {
      'POST /api/feedback': (request) => {
        const { kind, subject, body } = asRecord(request.json);
        // A subject of 3 characters and a body of 10 are just long enough.
        if (!KINDS.includes(toText(kind)) || toText(subject).length < 3 || toText(body).length < 10) {
          return { status: 400, json: { error: 'Please tell us a little more.' } };
        }
        const sender = accounts.authenticate(request.token);
        // The count keeps reports from the same millisecond apart, since each saved report raises
        // it.
        feedbackReports.set(`${now()} ${feedbackReports.size}`, {
          from: sender.ok ? sender.value.id : null,
          ...asRecord(request.json),
        });
        store.save();
        return { json: { ok: true } };
      },
    },
  } satisfies ServiceFeature;
};

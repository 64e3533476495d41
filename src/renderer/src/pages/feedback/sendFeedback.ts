import { asRecord, asText } from '../../../../shared/fields.ts';
import { callWebServiceAsStreamer } from '../../data/account/callWebServiceAsStreamer.ts';
import type { Diagnostics } from '../../data/launcher/diagnostics.ts';
import type { Message } from '../../i18n/index.ts';

export const feedbackKinds = { bug: 'bug', idea: 'lightbulb' } as const;
export type FeedbackKind = keyof typeof feedbackKinds;

export const feedbackAreas = [
  'launcher',
  'studio',
  'gifts',
  'game',
  'analytics',
  'account',
  'other',
] as const;
export const feedbackSeverities = ['blocking', 'major', 'minor'] as const;

/** The report in the form that the web service expects. */
export interface FeedbackReport {
  kind: FeedbackKind;
  area: (typeof feedbackAreas)[number];
  /** Null for ideas. */
  severity: (typeof feedbackSeverities)[number] | null;
  subject: string;
  body: string;
  /** Null if the streamer doesn't want to send them. */
  diagnostics: Diagnostics | null;
}

const MAX_ERROR_LENGTH = 300;

/** A text of the launcher, or the web service's own message. */
type FeedbackError = Message | string;

/** Returns null on success. */
export async function sendFeedback(report: FeedbackReport): Promise<FeedbackError | null> {
  const response = await callWebServiceAsStreamer('/api/feedback', report).catch(() => null);
  if (!response) return { key: 'feedback.errorGeneric' };
  if (response.ok) return null;
  const serverError = asText(asRecord(response.body).error);
  return (
    serverError?.slice(0, MAX_ERROR_LENGTH) ?? {
      key: 'feedback.errorServer',
      values: { status: response.status },
    }
  );
}

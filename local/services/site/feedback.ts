import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';

const KINDS = ['bug', 'idea'];

/** What streamers write to the makers, also while they are signed out. */
export const feedback = ({ store, accounts, now }: Ground) => {
  const reports = store.map<object>('feedback');
  return {
    site: {
      'POST /api/feedback': (call) => {
        const { kind, subject, body } = fieldsOf(call.json);
        if (!KINDS.includes(asText(kind)) || asText(subject).length < 3 || asText(body).length < 10) {
          return { status: 400, json: { error: 'Please tell us a little more.' } };
        }
        const writer = accounts.check(call.token);
        reports.set(`${now()} ${reports.size}`, {
          from: writer.ok ? writer.value.id : null,
          ...fieldsOf(call.json),
        });
        store.save();
        return { json: { ok: true } };
      },
    },
  } satisfies Subject;
};

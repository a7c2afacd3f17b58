import { NewFeedback } from '@meradin/wire/device/feedback';
import { Id, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { tooMany } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

const DAY_MS = 86_400_000;
/** Of one person: whoever has more to say calls. */
const MOST_A_DAY = 10;

export const feedback = table(
  'feedback',
  Type.Object({ ...NewFeedback.properties, id: Id, user_id: Id, created_at: Time }),
);

export const feedbackRoutes = resource('feedback', (route) => {
  route.post(
    '/v1/feedback',
    { who: { everybody: 'Anyone may say what bothers them.' }, fromQueue: true, body: NewFeedback },
    ({ db, body, user, now }) => {
      const written = db.list(feedback, { user_id: user.id });
      const since = new Date(Date.parse(now) - DAY_MS).toISOString();
      const today = written.filter(({ created_at }) => created_at > since);
      if (today.length >= MOST_A_DAY) tooMany('feedback_too_many', DAY_MS / 1000);
      db.insert(feedback, { ...body, user_id: user.id });
    },
  );
});

import { NewFeedback } from '@meradin/wire/device/feedback';
import { Id, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

export const feedback = table(
  'feedback',
  Type.Object({ ...NewFeedback.properties, id: Id, user_id: Id, created_at: Time }),
);

export const feedbackRoutes = resource('feedback', (route) => {
  route.post(
    '/v1/feedback',
    { who: { everybody: 'Anyone may say what bothers them.' }, fromQueue: true, body: NewFeedback },
    ({ db, body, user }) => {
      db.insert(feedback, { ...body, user_id: user.id });
    },
  );
});

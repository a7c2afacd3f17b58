import { NewOrderNote, OrderNoteList } from '@meradin/wire/transactions/orderNotes';
import { changeOrder } from '../bills/announce.ts';
import { orderNotes, orders } from '../bills/rows.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { authorOf } from '../session/approvals.ts';

export const orderNoteRoutes = resource('order_notes', (route) => {
  route.get(
    '/v1/orders/:order_id/notes',
    { who: { everybody: 'Notes are for whoever works there next.' }, answer: OrderNoteList },
    ({ db, params }) => {
      const notes = db.list(
        orderNotes,
        { order_id: db.get(orders, params.order_id).id },
        { order: 'created_at' },
      );
      const authorOfNote = lookUp(db, users, notes, (note) => note.actor_user_id);
      return {
        notes: notes.reverse().map(({ id, body, actor_user_id, created_at }) => ({
          id,
          body,
          author_user_id: actor_user_id,
          author_name: authorOfNote(actor_user_id)?.display_name,
          created_at,
        })),
      };
    },
  );

  route.post(
    '/v1/orders/:order_id/notes',
    { who: { everybody: 'Whoever heard it writes it down.' }, fromQueue: true, body: NewOrderNote },
    (call) => {
      const { db, body, params } = call;
      const order = db.get(orders, params.order_id);
      db.insert(orderNotes, {
        order_id: order.id,
        body: body.body,
        actor_user_id: authorOf(call, body.actor_user_id).id,
        created_at: happenedAt(call, body.client_created_at),
      });
      changeOrder(call, order);
    },
  );
});

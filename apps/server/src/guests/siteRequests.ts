/*
 * Gives the tills what guests have sent and lets them settle it. Food orders are accepted here
 * through acceptOrder, while a table, unit or visit is accepted by writing its reservation
 * elsewhere. Requests of any kind can be declined, several at once, and an accepted food order
 * that nobody fetched can be closed as a no-show, which voids its order. After a decline or a
 * no-show the outlet is told that its requests changed.
 */
import {
  AcceptedSiteOrder,
  AcceptSiteOrder,
  DeclinedSiteRequests,
  DeclineSiteRequests,
  SiteNoShow,
  SiteRequestList,
  SiteRequestQuery,
} from '@meradin/wire/guests/siteRequests';
import { orders } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { voidOrder } from '../transactions/voidOrder.ts';
import { acceptOrder } from './siteAccept.ts';
import { siteRequests } from './siteRows.ts';
import { blockIfAgain, isPausedToday, settingsOf } from './siteSettings.ts';
import { hasLapsed, openRequests, viewOf, waitingFood } from './siteView.ts';

/**
 * Used for accepting and declining. The list is open to everybody and hides the requests itself,
 * and a no-show asks for its own capability.
 */
const who = { can: 'sales.order.create' } as const;

/** How a till answers what guests sent from the outlet's page. */
export const siteRequestRoutes = resource('site_requests', (route) => {
  route.get(
    '/v1/site-requests',
    {
      who: { everybody: 'Each till rings for them, also one at which nobody has signed in yet.' },
      query: SiteRequestQuery,
      answer: SiteRequestList,
    },
    ({ db, query, now, can }) => {
      const { id } = db.get(outlets, query.outlet_id);
      // Names and numbers of guests are for whoever answers them. A cook reads on a ticket what to cook.
      const mayAnswer = can('sales.order.create');
      // Someone who may not answer gets empty lists instead of a refusal, so the till can still
      // read the decline reasons and the pause.
      return {
        requests: mayAnswer ? openRequests(db, id, now) : [],
        accepted_food: mayAnswer ? waitingFood(db, id) : [],
        decline_reasons: settingsOf(db, id).decline_reasons,
        is_paused_today: isPausedToday(db, id),
      };
    },
  );

  route.post(
    '/v1/site-requests/:site_request_id/accept-order',
    { who, body: AcceptSiteOrder, answer: AcceptedSiteOrder },
    (call) => {
      const request = call.db.get(siteRequests, call.params.site_request_id);
      // Other kinds have no order to make and are refused before acceptOrder sees them.
      if (request.kind !== 'food_order') refuse(422, 'site_request_kind_invalid');
      return acceptOrder(call, request, call.body);
    },
  );

  route.post(
    '/v1/site-requests/decline',
    { who, body: DeclineSiteRequests, answer: DeclinedSiteRequests },
    (call) => {
      const { db, body, now, publish } = call;
      const found = db.list(siteRequests, { id: body.ids });
      // Ids that were answered or have lapsed meanwhile are passed over without an error. Of three
      // ids with one already accepted, two are declined and returned.
      const open = found.filter((request) => request.status === 'open' && !hasLapsed(request, now));
      // A reason of only spaces is stored as null.
      const reason = body.reason.trim() || null;
      const declined = open.map(({ id }) => db.update(siteRequests, id, { status: 'declined', reason }));
      // The set makes it one message per outlet, however many of its requests were declined.
      for (const id of new Set(declined.map(({ outlet_id }) => outlet_id))) {
        publish(id, { kind: 'site_requests_changed' });
      }
      return { requests: declined.map((request) => viewOf(db, request)) };
    },
  );

  route.post(
    '/v1/site-requests/:site_request_id/no-show',
    { who: { asks: 'sales.void.open' }, body: SiteNoShow },
    (call) => {
      const { db, params, user, now, publish } = call;
      const request = db.get(siteRequests, params.site_request_id);
      const order = db.find(orders, request.order_id);
      // The permit comes before the checks below, so a repeated call needs it too.
      const approval = permit(call, { capability: 'sales.void.open', subject: request.id });
      // A repeat ends here, before the order is voided or the phone number is looked at a second
      // time.
      if (request.status === 'no_show') return;
      // This also catches a request whose order isn't found, so voidOrder gets an open order in
      // every case.
      if (request.status !== 'accepted' || order?.status !== 'open') refuse(422, 'site_order_paid');
      // The times are compared as text, which holds only while both are ISO strings in the same
      // UTC form.
      if (now < request.wanted_at) refuse(422, 'site_order_not_due');
      const reason = `Tidak diambil: ${request.contact_name}`;
      voidOrder(call, order, { author: user, approval, reason, isMade: true });
      db.update(siteRequests, request.id, { status: 'no_show' });
      // This runs after the update, when the no-show is already stored.
      blockIfAgain(db, request.contact_phone, now);
      publish(request.outlet_id, { kind: 'site_requests_changed' });
    },
  );
});

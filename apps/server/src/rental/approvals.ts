/*
 * Lets a cashier ask the owners for a rental correction and carries it out once one of them
 * agrees. A request becomes a pending row, each owner who can be reached gets a message with a
 * link of their own, and the page behind it shows what would happen and takes a yes or a no. A yes
 * runs the correction at once in that owner's name, and the row keeps the outcome. Tills follow
 * along through the APPROVALS_CHANGED event and the reading routes. Running out is never written
 * down: statusOf works it out from the time, so a stored status mustn't be read as the current
 * one.
 */
import { isDeepStrictEqual } from 'node:util';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import {
  AskRentalApproval,
  RentalApproval,
  RentalApprovals,
  RentalApprovalsQuery,
} from '@meradin/wire/rental/rentalCorrections';
import Type from 'typebox';
import type { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { AttemptLimit } from '../core/attempts.ts';
import type { BusinessCall, OpenCall } from '../core/call.ts';
import { customerWriter } from '../core/customerWriter.ts';
import { type UserRow, users } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { publishIn } from '../core/publishIn.ts';
import { reachBy } from '../core/reach.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Message } from '../core/sender.ts';
import { shareOf } from '../core/share.ts';
import type { Db } from '../core/store/store.ts';
import { userLocale } from '../core/userLocale.ts';
import { outlets } from '../outlet/outlets.ts';
import { minutesAfter, newKey } from '../session/codes.ts';
import { floorTables } from '../tables/tables.ts';
import { isMember } from '../team/staffRules.ts';
import {
  APPROVALS_CHANGED,
  playerAsked,
  type RentalApprovalRow,
  rentalApprovals,
  rentalYesLinks,
} from './askedOwner.ts';
import { owedFor, priceAt, timeOfPlayer } from './billTime.ts';
import {
  billUnbilled,
  chargeFine,
  correctTimes,
  resolveDouble,
  voidPlayer,
  voidSession,
} from './corrections.ts';
import { type RentalSessionRow, rentalPlayers, rentalSessions } from './rows.ts';
import { anySession, secondOf } from './session.ts';

/**
 * How long a request can be answered, counted from when it was made.
 */
const MINUTES = 15;

/**
 * The first six entries of each language bear the names of the kinds of request, because titleOf
 * looks them up by the kind. A new kind needs its line in all three languages.
 */
const TEXTS = {
  id: {
    void: (unit: string) => `Batalkan sewa ${unit}`,
    correct: (unit: string) => `Betulkan jam ${unit}`,
    fine: (unit: string) => `Denda untuk ${unit}`,
    void_player: (unit: string) => `Batalkan satu pemain di ${unit}`,
    resolve: (unit: string) => `Dimulai dua kali: ${unit}`,
    unbilled: (unit: string) => `Tagihkan waktu ${unit}`,
    keep: (time: string) => `Mulai ${time} yang dipakai, yang lain dibatalkan`,
    asks: (name: string) => `Permintaan persetujuan dari ${name}.`,
    from: 'Mulai',
    to: 'selesai',
    yes: 'Setuju',
    no: 'Tolak',
    why: 'Alasan menolak (boleh kosong)',
    status: {
      pending: '',
      approved: 'Disetujui. Kasir sudah melihatnya.',
      rejected: 'Ditolak. Kasir sudah melihatnya.',
      expired: 'Permintaan ini sudah lewat waktunya.',
      cancelled: 'Kasir sudah menarik permintaan ini.',
      failed: 'Sudah tidak bisa: sewanya berubah sejak permintaan ini.',
    },
  },
  en: {
    void: (unit: string) => `Void the rental of ${unit}`,
    correct: (unit: string) => `Correct the times of ${unit}`,
    fine: (unit: string) => `A fine for ${unit}`,
    void_player: (unit: string) => `Remove one player from ${unit}`,
    resolve: (unit: string) => `Started twice: ${unit}`,
    unbilled: (unit: string) => `Bill the time of ${unit}`,
    keep: (time: string) => `The start at ${time} counts, the other is voided`,
    asks: (name: string) => `A request for your approval from ${name}.`,
    from: 'From',
    to: 'to',
    yes: 'Approve',
    no: 'Refuse',
    why: 'Why not (may be empty)',
    status: {
      pending: '',
      approved: 'Approved. The cashier knows.',
      rejected: 'Refused. The cashier knows.',
      expired: 'This request has run out.',
      cancelled: 'The cashier has taken this request back.',
      failed: 'No longer possible: the rental has changed since.',
    },
  },
  zh: {
    void: (unit: string) => `作废 ${unit} 的租用`,
    correct: (unit: string) => `更正 ${unit} 的时间`,
    fine: (unit: string) => `罚款：${unit}`,
    void_player: (unit: string) => `取消 ${unit} 的一位玩家`,
    resolve: (unit: string) => `重复开始：${unit}`,
    unbilled: (unit: string) => `为 ${unit} 的时间开账单`,
    keep: (time: string) => `保留 ${time} 的开始，其他作废`,
    asks: (name: string) => `请您批准，请求人：${name}。`,
    from: '从',
    to: '到',
    yes: '同意',
    no: '拒绝',
    why: '拒绝原因（可不填）',
    status: {
      pending: '',
      approved: '已同意，收银员已收到。',
      rejected: '已拒绝，收银员已收到。',
      expired: '此请求已过期。',
      cancelled: '收银员已撤回此请求。',
      failed: '已无法执行：租用在此期间有变化。',
    },
  },
};

const BY_LINK = { anyone: 'The key in the link can’t be guessed.' };
/**
 * These are the fields of the two forms that pageOf writes, so names, values and the length of the
 * reason must match there.
 */
const Decision = Type.Object({
  decision: Type.Enum(['yes', 'no']),
  reason: Type.Optional(Type.String({ maxLength: 200 })),
});
type Ask = AskRentalApproval['ask'];
type Kind = RentalApproval['kind'];
/** Far more than a hall asks within a quarter of an hour; those that ran out long ago stay behind. */
const LATEST = 50;
/** Each is a message in somebody's evening. */
const PER_ASKER: AttemptLimit = { burst: 10, burstSeconds: 600, daily: 30, dailyCode: 'messages_limit' };

export const rentalApprovalRoutes = resource('rental_approvals', (route) => {
  const who = { canWithPin: 'rental.session.operate' } as const;

  const prepare = async (call: BusinessCall & { body: AskRentalApproval }) => {
    // Asking again for what is already known sends no message, so it uses up none of the asker's
    // attempts.
    if (!askedBefore(call).known) call.countAttempt(`rental approvals for ${call.user.id}`, PER_ASKER);
  };
  const asking = { who, body: AskRentalApproval, answer: RentalApproval, prepare };
  route.post('/v1/rental/approvals', asking, (call) => {
    const { db, body, tenantId, user, hasher, now, settings, events, afterCommit, publish } = call;
    const sender = call.senderOf(tenantId);
    const session = db.get(rentalSessions, body.session_id);
    const kind = kindOf(body);
    const { pending, known } = askedBefore(call);
    // Returns before anything is cancelled or sent, so a till can repeat its request after a lost
    // answer.
    if (known) return onWire(call, known);
    // Who has changed their mind wants no yes to what they asked for before.
    for (const { id } of pending) db.update(rentalApprovals, id, { status: 'cancelled' });

    // The row comes before the messages, because each link needs its id.
    const added = db.insert(rentalApprovals, {
      outlet_id: session.outlet_id,
      session_id: session.id,
      kind,
      ask: body.ask,
      status: 'pending',
      reason: '',
      requested_by: user.id,
      expires_at: minutesAfter(now, MINUTES),
    });
    const owners = db.list(users, { archived_at: null }).filter(isMember);
    // Two rows are enough to know that there is more than one, so no more are read.
    const isOneOfSeveral = db.list(outlets, { archived_at: null }, { limit: 2 }).length > 1;
    // Names and reasons are typed by people, so links are taken out of every line. The owner's own
    // link is added only afterwards, and would be lost if it went through here.
    const messageIn = (text: Text) =>
      [
        text.asks(user.display_name),
        titleOf(db, added, text),
        // Each of them may have a table 1.
        isOneOfSeveral ? db.get(outlets, session.outlet_id).name : '',
        detailOf(db, added, text, now),
      ].map((line) => lineWithoutLinks(line));
    const messages = owners.flatMap((owner): Message[] => {
      const { phone, email } = call.reachOf(owner);
      // E-mail steps in when there is no phone number or WhatsApp is down. An owner with a number
      // but no e-mail is then passed over.
      const byPhone = phone && sender.whatsApp !== 'down';
      const to = byPhone ? phone : email;
      if (!to) return [];
      const key = newKey();
      // Only the hash of the key is stored; the key itself goes into the message. Every owner has
      // a separate key for the same request, which tells later who has decided.
      db.insert(rentalYesLinks, { hash: hasher.findable(key), approval_id: added.id, owner_id: owner.id });
      const lines = [...messageIn(TEXTS[call.localeOf(owner)]), `${settings.url}/v1/rental/yes/${key}`];
      // Drops the lines that are empty, such as the outlet's name in a business with just one.
      return [{ channel: byPhone ? 'whatsapp' : 'email', to, text: lines.filter(Boolean).join('\n') }];
    });
    // Without anybody to send to, the cashier hears it now instead of waiting a quarter of an
    // hour.
    if (messages.length === 0) refuse(422, 'owner_not_reachable');
    // Sending waits for the commit, so that a link that arrives quickly already finds its request.
    afterCommit(async () => {
      const outcomes = await Promise.allSettled(messages.map((one) => sender.send(one)));
      // One delivered message is enough, since any one owner can decide. allSettled keeps a failed
      // one from hiding the others.
      if (outcomes.some(({ status }) => status === 'fulfilled')) return;
      // Nobody will answer, so the till needn't wait.
      if (db.get(rentalApprovals, added.id).status !== 'pending') return;
      // The cashier may have withdrawn the request while the messages were under way, hence the
      // fresh look at its status above. is_unheard tells this cancelling from the cashier's own.
      db.update(rentalApprovals, added.id, { status: 'cancelled', is_unheard: true });
      events.publish({ tenantId, outletId: added.outlet_id, event: APPROVALS_CHANGED });
    });
    publish(session.outlet_id, APPROVALS_CHANGED);
    return onWire(call, added);
  });

  route.get('/v1/rental/approvals', { who, query: RentalApprovalsQuery, answer: RentalApprovals }, (call) => {
    const { outlet_id, status } = call.query;
    // The latest 50 are read first, then those that ran out are dropped, as their rows may still
    // say pending. Reversed, the one that runs out soonest comes first.
    return {
      approvals: call.db
        .list(rentalApprovals, { outlet_id, status }, { order: '-expires_at', limit: LATEST })
        .filter((row) => statusOf(row, call.now) === 'pending')
        .map((row) => onWire(call, row))
        .reverse(),
    };
  });

  route.get('/v1/rental/approvals/:approval_id', { who, answer: RentalApproval }, (call) =>
    onWire(call, call.db.get(rentalApprovals, call.params.approval_id)),
  );

  route.post('/v1/rental/approvals/:approval_id/cancel', { who, answer: RentalApproval }, (call) => {
    const { db, params, now, publish } = call;
    const asked = db.get(rentalApprovals, params.approval_id);
    // A request that is decided, withdrawn or run out stays as it is, and the till learns how it
    // ended. Cancelling twice therefore does no harm.
    if (statusOf(asked, now) !== 'pending') return onWire(call, asked);
    publish(asked.outlet_id, APPROVALS_CHANGED);
    return onWire(call, db.update(rentalApprovals, asked.id, { status: 'cancelled' }));
  });

  // Opening the link only shows the request. The decision needs the post below, so a program that
  // merely fetches links to preview them decides nothing.
  route.open.get('/v1/rental/yes/:key', { who: BY_LINK }, (call) => {
    const found = open(call, call.params.key);
    return found ? pageOf(call, found.db, found.asked) : refuse(404, 'not_found');
  });

  route.open.post('/v1/rental/yes/:key', { who: BY_LINK, body: Decision }, (call) => {
    // An unknown key and an owner who has left get the same answer.
    const found = open(call, call.params.key) ?? refuse(404, 'not_found');
    const { db, asked, owner } = found;
    // The first decision counts. A second owner, or a second press of the button, sees the outcome
    // and the correction isn't run again.
    if (statusOf(asked, call.now) !== 'pending') return pageOf(call, db, asked);
    const { decision, reason = '' } = call.body;
    // The correction runs before the status is written, because its success decides between
    // approved and failed. A no runs nothing.
    const status = decision === 'no' ? 'rejected' : carryOut(call, db, asked, owner);
    const decided = db.update(rentalApprovals, asked.id, { status, reason: reason.trim() });
    publishIn(call, db)(asked.outlet_id, APPROVALS_CHANGED);
    return pageOf(call, db, decided);
  });
});

/**
 * The ask holds a single key, its kind, with the details beneath it.
 */
const kindOf = ({ ask }: AskRentalApproval) => Object.keys(ask)[0] as Kind;

/** Who asks again after a lost answer gets the same request: one message, one yes. */
function askedBefore({ db, body, now }: BusinessCall & { body: AskRentalApproval }) {
  // Requests about different players of one session are separate: neither counts as a repeat of
  // the other or cancels it.
  const asked = db
    .list(rentalApprovals, { session_id: body.session_id })
    .filter((row) => row.kind === kindOf(body) && playerAsked(row) === playerAsked(body));
  const pending = asked.filter((row) => statusOf(row, now) === 'pending');
  // An approved request is matched with its event id, so only a true resend gets the old yes. A
  // pending one is matched without it: the same void sent under two event ids is one request,
  // while a changed reason makes a new one.
  const known =
    asked.find(({ ask, status }) => status === 'approved' && isDeepStrictEqual(ask, body.ask)) ??
    pending.find(({ ask }) => isDeepStrictEqual(wanted(ask), wanted(body.ask)));
  return { pending, known };
}

/** What it is about, however often it was sent. */
const wanted = (ask: Ask) =>
  Object.entries(ask).map(([kind, { client_event_id: _, ...what }]) => ({ kind, ...what }));

/**
 * The end itself is too late: asked at 19:00, a request is expired at exactly 19:15. The two times
 * are compared as text and need the same format.
 */
const statusOf = ({ status, expires_at }: RentalApprovalRow, now: string): RentalApprovalRow['status'] =>
  status === 'pending' && expires_at <= now ? 'expired' : status;

/**
 * Takes the status from statusOf, so a till never sees pending after the time is over. Without a
 * player the target is the session itself.
 */
const onWire = ({ db, now, senderOf, tenantId }: BusinessCall, row: RentalApprovalRow): RentalApproval => ({
  id: row.id,
  kind: row.kind as Kind,
  status: statusOf(row, now),
  outlet_id: row.outlet_id,
  session_id: row.session_id,
  table_id: db.get(rentalSessions, row.session_id).table_id,
  target_id: playerAsked(row) ?? row.session_id,
  requested_by: row.requested_by,
  requested_by_name: db.find(users, row.requested_by)?.display_name ?? '',
  expires_at: secondOf(row.expires_at),
  reason: row.reason,
  ...(row.is_unheard && { delivery_failed: true }),
  ...(senderOf(tenantId).keeps && { is_kept: true }),
});

function open({ store, hasher }: OpenCall, key: string) {
  const hash = hasher.findable(key);
  // The link carries no business, so the hash of its key has to find the one it belongs to before
  // any of its rows can be read.
  const [tenantId] = store.locate(rentalYesLinks, { hash });
  if (!tenantId) return undefined;
  const db = store.business(tenantId);
  const link = db.first(rentalYesLinks, { hash })!;
  const owner = db.get(users, link.owner_id);
  // They may have left the business since.
  if (!isMember(owner) || owner.archived_at) return undefined;
  return { db, asked: db.get(rentalApprovals, link.approval_id), owner };
}

/** Does at once what the owner has agreed to, in the owner's name: the till that asked may be gone. */
function carryOut(
  call: OpenCall,
  db: Db,
  { ask, session_id }: RentalApprovalRow,
  owner: UserRow,
): 'approved' | 'failed' {
  const session = anySession(inNameOf(call, db, owner), session_id);
  try {
    // Every correction gets the owner's call with its own part of the ask as the body, as if the
    // owner had sent it directly. chargeFine reads the fine from that body alone.
    const inTheirName = <Body>(body: Body) => ({ ...inNameOf(call, db, owner), body });
    if ('void' in ask) voidSession(inTheirName(ask.void), session, ask.void);
    else if ('void_player' in ask) voidPlayer(inTheirName(ask.void_player), session, ask.void_player);
    else if ('correct' in ask) correctTimes(inTheirName(ask.correct), session, ask.correct);
    else if ('resolve' in ask) resolveDouble(inTheirName(ask.resolve), session, ask.resolve);
    else if ('unbilled' in ask) billUnbilled(inTheirName(ask.unbilled), session, ask.unbilled);
    else chargeFine(inTheirName(ask.fine), session);
    return 'approved';
  } catch (error) {
    // The rental may have changed since the request, so a refusal is an outcome to show on the
    // page. Other errors aren't answered as failed but passed on.
    if (error instanceof Refusal) return 'failed';
    throw error;
  }
}

/**
 * Builds the call of a signed-in user for somebody who came by a link and has neither device nor
 * session. It counts as said now and not as coming from a queue, so the time is that of the
 * owner's yes, not of the cashier's request.
 */
function inNameOf(call: OpenCall, db: Db, user: UserRow): BusinessCall {
  const tenantId = db.tenantId!;
  return {
    ...call,
    db,
    tenantId,
    user,
    caller: { who: 'account', tenantId, accountId: user.account_id, user, device: null, session: null },
    isFromQueue: false,
    hasHappened: false,
    saidAt: call.now,
    till: undefined,
    doubted: new Set(),
    author: undefined,
    gateway: call.gatewayOf(db),
    publish: publishIn(call, db),
    writeToCustomer: customerWriter(call, tenantId, call.afterCommit),
    reachOf: (other) => reachBy(call.store, call.senderOf(tenantId), other),
    share: () => shareOf(call.store, tenantId),
    localeOf: userLocale(call.store),
    // The corrections may ask for rights, and the owner has them all. That rests on open, which
    // lets through only a member who isn't archived.
    can: () => true,
    isStillIn: () => true,
    asked: new Set(),
  };
}

/**
 * Taken from the Indonesian texts. The other languages are passed where this type is expected, so
 * an entry missing there fails the type check.
 */
type Text = (typeof TEXTS)['id'];

function titleOf(db: Db, { kind, session_id }: RentalApprovalRow, text: Text): string {
  const { table_id } = db.get(rentalSessions, session_id);
  return text[kind as Kind](db.get(floorTables, table_id).code);
}

/** Worked out of what will be done, not of what the till says about it. */
function detailOf(
  db: Db,
  { ask, session_id, outlet_id }: RentalApprovalRow,
  text: Text,
  now: string,
): string {
  const session = db.get(rentalSessions, session_id);
  const { timezone } = db.get(outlets, outlet_id);
  // Takes seconds, while Date wants milliseconds. The clock is the outlet's, not that of the
  // server or the owner, and is written the Indonesian way in every language.
  const clock = (at: number) =>
    new Date(at * 1000).toLocaleTimeString('id-ID', {
      hour: '2-digit',
      minute: '2-digit',
      timeZone: timezone ?? 'Asia/Jakarta',
    });
  const joined = (...parts: string[]) => parts.filter(Boolean).join(' · ');
  // A session that still runs is measured up to now, so its time and price on the page grow until
  // the owner decides.
  const end = session.stopped_at ?? secondOf(now);
  const played = () => joined(`${clock(session.started_at)}–${clock(end)}`, priceOf(db, session, end));
  if ('void' in ask) return joined(played(), ask.void.reason);
  if ('fine' in ask) return joined(formatIDR(ask.fine.amount), ask.fine.reason);
  if ('void_player' in ask) {
    const player = db.get(rentalPlayers, ask.void_player.player_id);
    // Only the time lines of this player are added up, so the owner sees what would fall away and
    // not the price of the whole session.
    const time = timeOfPlayer(db, session_id, player).map(({ id }) => id);
    return joined(formatIDR(owedFor(db, time)), player.label, ask.void_player.reason_text);
  }
  if ('resolve' in ask) {
    return text.keep(clock(db.get(rentalSessions, ask.resolve.keep_session_id).started_at));
  }
  if ('unbilled' in ask) return played();
  // A correction may name only one of the two times. A start that isn't named is shown unchanged,
  // as 19.00 → 19.00.
  const { started_at = session.started_at, stopped_at } = ask.correct;
  const start = `${text.from} ${clock(session.started_at)} → ${clock(started_at)}`;
  const before = priceOf(db, session, end);
  // Prices a copy of the session with the new start, and stores nothing. Without a new stop both
  // prices run to the same end, so the difference comes from the start alone.
  const after = priceOf(db, { ...session, started_at }, stopped_at ?? end);
  // The stop is mentioned only when it changes, and the prices only when they differ.
  return joined(
    stopped_at === undefined ? start : `${start}, ${text.to} ${clock(stopped_at)}`,
    before === after ? '' : `${before} → ${after}`,
  );
}

/** Empty where no rule can read the terms: the owner can still agree to void such a rental. */
function priceOf(db: Db, session: RentalSessionRow, at: number): string {
  try {
    // Only the price of the time is shown, not the other sums of the bill.
    return formatIDR(priceAt(db, session, at).timeTotal);
  } catch (error) {
    if (error instanceof Refusal) return '';
    throw error;
  }
}

function pageOf(call: OpenCall, db: Db, asked: RentalApprovalRow): FileAnswer {
  const lang = readerLanguage(call);
  const text = TEXTS[lang];
  const status = statusOf(asked, call.now);
  const name = db.find(users, asked.requested_by)?.display_name ?? '';
  // Two separate forms, so that the reason goes along only with a no. The pressed button sends the
  // decision.
  const form = `<form method="post" enctype="multipart/form-data"><button name="decision" value="yes">${text.yes}</button></form>
<form method="post" enctype="multipart/form-data"><label>${text.why}<input name="reason" maxlength="200"></label>
<button class="second" name="decision" value="no">${text.no}</button></form>`;
  // The details and buttons appear only while the request is pending. Afterwards the same link
  // shows one line with the outcome, marked as a status for a yes or no and as an alert otherwise.
  return pageAnswer({
    lang,
    title: titleOf(db, asked, text),
    // What was asked can't be read from a rental that has changed since.
    body: `<p>${escaped(text.asks(name))}</p>${
      status === 'pending'
        ? `<p>${escaped(detailOf(db, asked, text, call.now))}</p>${form}`
        : `<p role="${status === 'approved' || status === 'rejected' ? 'status' : 'alert'}">${text.status[status]}</p>`
    }`,
  });
}

/*
 * Ties devices to an outlet, lists them and takes them off again. A device comes in two ways: with
 * a short code that somebody with the right has made, or through `pairSelf`, where a signed-in
 * person makes a till of what they hold. Both ways end in a row of `devices`, and `paired` signs
 * the bearer from that row. Taking a device off only sets `removed_at`; the row stays, so the same
 * installation can come back to it later with its count of numbers intact.
 */
import { randomInt } from 'node:crypto';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import {
  DeviceKind,
  DeviceList,
  DeviceQuery,
  DeviceSelf,
  type ListedDevice,
  NewPairingCode,
  PairedDevice,
  PairingCode,
  PairSelf,
  PairWithCode,
} from '@meradin/wire/device/devices';
import { Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { Call, PersonCall } from '../core/call.ts';
import { callerIn } from '../core/caller.ts';
import { type DeviceRow, devices, tillSignIns, type UserRow, users } from '../core/identity.ts';
import { refuseRight } from '../core/mayCall.ts';
import { deviceClaims, noteSignIn } from '../core/ownDevice.ts';
import { publishIn } from '../core/publishIn.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { given } from '../core/store/rows.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { lastHeard } from '../core/tillsHeard.ts';
import { renamedStations, stationNames } from '../kitchen/kitchenStations.ts';
import { othersPrintAll } from '../kitchen/printers.ts';
import { outlets } from '../outlet/outlets.ts';
import { isOwnPhone, usedAloneBy } from './usedAlone.ts';

/**
 * A code made at 12:00 is refused from 12:10 on, since the moment of expiry itself already counts
 * as too late.
 */
const CODE_MINUTES = 10;
/** Without letters and digits that look alike. */
const CODE_LETTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

/** Codes that nobody has used yet; the row goes with its use. */
const pairingCodes = table(
  'pairing_codes',
  Type.Object({
    id: Id,
    hash: Type.String(),
    outlet_id: IdOf('outlets'),
    device_kind: DeviceKind,
    expires_at: Time,
    made_at_id: Type.Optional(IdOf('devices')),
  }),
  { lookups: [['hash']] },
);

export const deviceRoutes = resource('devices', (route) => {
  // Devices that were taken off stay out, and whatever the query asks for, people see only devices
  // of outlets where they work.
  route.get(
    '/v1/devices',
    {
      who: { everybody: 'Tills look for the displays beside them.' },
      query: DeviceQuery,
      answer: DeviceList,
    },
    ({ db, query, user }) => ({
      devices: db
        .list(devices, { removed_at: null, ...given(query) })
        .filter(({ outlet_id }) => worksAt(user, outlet_id))
        .map((device) => listed(db, device)),
    }),
  );

  // Settings that an outlet has never chosen get their defaults here, so a device needn't know
  // them: no kitchen displays, kitchen tickets printed by the cashier, in the order of entry.
  route.get(
    '/v1/devices/me',
    { answer: DeviceSelf, who: { devices: ['cashier', 'kds', 'cfd'] } },
    ({ db, caller, now }) => {
      const device = caller.device!;
      const outlet = db.get(outlets, device.outlet_id);
      return {
        device_id: device.id,
        outlet_id: outlet.id,
        outlet_name: outlet.name,
        device_kind: device.device_kind,
        uses_kds: outlet.uses_kds ?? false,
        kitchen_print_mode: outlet.kitchen_print_mode ?? 'cashier',
        kitchen_ticket_order: outlet.kitchen_ticket_order ?? 'entry',
        kitchen_stations: stationNames(db),
        renamed_stations: renamedStations(db),
        is_printed_elsewhere: othersPrintAll(db, device, now),
        utc_offset_min: utcOffsetOf(outlet),
        last_processed_seq: device.last_processed_seq,
      };
    },
  );

  route.person.post(
    '/v1/devices/pair-self',
    {
      body: PairSelf,
      answer: PairedDevice,
      who: { account: 'A till belongs to whoever signed in with it.' },
      secretAnswer: true,
    },
    pairSelf,
  );

  route.post(
    '/v1/devices/pairing-codes',
    { body: NewPairingCode, answer: PairingCode, secretAnswer: true, who: { can: 'settings.outlet.manage' } },
    ({ db, body, hasher, now }) => {
      const outlet = db.get(outlets, body.outlet_id);
      // Clears away what has run out whenever a new code is made, as `/v1/devices/pair` refuses an
      // expired code without removing it. The times compare as text, which holds while both have
      // the same ISO form.
      for (const old of db.list(pairingCodes)) if (old.expires_at <= now) db.remove(pairingCodes, old.id);
      // `randomInt` leaves out its upper bound, so the index runs from 0 to 30 over the 31
      // letters. Six of them give 31^6, about 887 million codes.
      const code = Array.from({ length: 6 }, () => CODE_LETTERS[randomInt(CODE_LETTERS.length)]).join('');
      const expires_at = new Date(Date.parse(now) + CODE_MINUTES * 60_000).toISOString();
      // The row holds only the hash; the code itself leaves with this answer and can't be shown
      // again. Equal codes must give equal hashes, because pairing looks the row up by its hash.
      const hash = hasher.findable(code);
      const { device_kind, device_id } = body;
      // Remembers the till at which the code was made, but only if it belongs to the outlet of the
      // code. Otherwise the code is still made, just without a till.
      const till = db.find(devices, device_id);
      db.insert(pairingCodes, {
        hash,
        outlet_id: outlet.id,
        device_kind,
        expires_at,
        ...(till && till.outlet_id === outlet.id && { made_at_id: till.id }),
      });
      return { code, expires_at };
    },
  );

  route.open.post(
    '/v1/devices/pair',
    {
      who: { anyone: 'A new device holds nothing but the code.' },
      body: PairWithCode,
      answer: PairedDevice,
      // The count goes by address and not by code, so trying ten different codes uses up the same
      // allowance as trying one code ten times.
      prepare: async ({ countAttempt, address }) =>
        countAttempt(`pair from ${address}`, { burst: 10, burstSeconds: 300, forgivesNothing: true }),
    },
    (call) => {
      const { store, body, hasher, now } = call;
      // Codes consist of capitals and digits, so " ab2c3d " typed by hand becomes "AB2C3D" and
      // finds the same hash.
      const hash = hasher.findable(body.pairing_code.trim().toUpperCase());
      // A new device can't say which business it belongs to, so the hash is looked up across
      // businesses and the one that holds it is opened. An unknown code and an expired one get the
      // same answer.
      const [tenantId] = store.locate(pairingCodes, { hash });
      const db = store.business(tenantId ?? refuse(400, 'pairing_code_invalid'));
      const code = db.first(pairingCodes, { hash })!;
      if (code.expires_at <= now) refuse(400, 'pairing_code_invalid');
      // The code goes in the same call that adds the device, so it pairs one device and no second.
      db.remove(pairingCodes, code.id);
      call.afterCommit(call.ready);
      // Only a customer display (`cfd`) takes over the till where its code was made; other kinds
      // drop it.
      const device = db.insert(devices, {
        outlet_id: code.outlet_id,
        device_kind: code.device_kind,
        print_capable: body.print_capable,
        ...(code.device_kind === 'cfd' && { beside_id: code.made_at_id }),
        paired_at: now,
        first_paired_at: now,
        last_seen_at: now,
        last_processed_seq: 0,
      });
      // The tills send their orders to a display only once they know of it.
      const told = { tenantId: tenantId!, outletId: null, event: { kind: 'settings_changed' } } as const;
      // Told only after the commit, so whoever reads the devices on hearing it finds the new one.
      call.afterCommit(() => call.events.publish(told));
      return paired(call, tenantId!, device);
    },
  );

  route.delete(
    '/v1/devices/:device_id',
    // A display that leaves the kitchen takes itself off the list.
    { who: { asks: 'settings.outlet.manage', devices: ['kds'] }, tells: 'settings_changed' },
    ({ db, params, caller, can, now, publish }) => {
      const device = db.get(devices, params.device_id);
      // A device that calls for itself may take off itself and nothing else, and it is done here:
      // the sign-ins below concern people.
      if (caller.device) {
        if (caller.device.id !== device.id) refuseRight('settings.outlet.manage');
        db.update(devices, device.id, { removed_at: now });
        return;
      }
      // A person needs the right to manage the outlet, or must be signed in on this very device
      // with the session that makes the call.
      const signIns = db.list(tillSignIns, { device_id: device.id });
      const isOwn = signIns.some(({ session }) => session === caller.session);
      if (!can('settings.outlet.manage') && !isOwn) refuseRight('settings.outlet.manage');
      db.update(devices, device.id, { removed_at: now });
      // It may have been the one that starts games offline.
      publish(null, { kind: 'rental_config_changed' });
      // Whoever takes off the till they are using keeps their sign-in. If somebody else does it,
      // each sign-in on that till is barred.
      if (!isOwn) for (const { id } of signIns) db.update(tillSignIns, id, { is_barred: true });
    },
  );
});

/**
 * Makes a till of the installation that a signed-in person holds. There is one row for each pair
 * of installation and outlet: a tablet that goes from outlet A to B gets a second row, and on its
 * return to A it takes up the first again.
 */
function pairSelf(call: PersonCall & { body: PairSelf }): PairedDevice {
  const { store, body, person, now } = call;
  const caller = callerIn(store, person);
  const { tenantId } = caller;
  const user = caller.user!;
  const db = store.business(tenantId);
  // Newest first, and including rows that were taken off. `usualOutlet` and `hasMoved` both read
  // the first entry as the place where this installation was last paired. Without an `install_id`
  // nothing can be recognised, so a new row is added.
  const install = body.install_id
    ? db.list(devices, { install_id: body.install_id }, { order: '-paired_at' })
    : [];
  const outletId = body.outlet_id ?? usualOutlet(db, user, install);
  const outlet = db.find(outlets, outletId);
  // An outlet named in the body passes the same check as one that was picked for the person.
  if (!outlet || outlet.archived_at || !worksAt(user, outlet.id)) refuse(403, 'outlet_not_accessible');

  const about = {
    platform: body.platform ?? null,
    form_factor: body.form_factor ?? null,
    paired_at: now,
    last_seen_at: now,
  };
  const known = install.find(({ outlet_id }) => outlet_id === outlet.id);
  // A known row keeps its id and `last_processed_seq`, so its numbers go on where they stopped,
  // and it comes back even if it was taken off. A row without `people` stays without. A new row
  // counts the cashier rows before its own, removed ones too: the third till of an outlet starts
  // at 20,000, and the range of a removed till isn't given out again.
  const device = known
    ? db.update(devices, known.id, {
        ...about,
        first_paired_at: known.first_paired_at ?? known.paired_at,
        removed_at: null,
        people: known.people && [...new Set([...known.people, user.id])],
      })
    : db.insert(devices, {
        ...about,
        first_paired_at: now,
        install_id: body.install_id,
        outlet_id: outlet.id,
        device_kind: 'cashier',
        last_processed_seq: firstNumber(db, outlet.id),
        people: [user.id],
      });
  // Looks at the list as it was before the write. A first pairing has no entry there and so counts
  // as no move.
  const hasMoved = install[0] && install[0].outlet_id !== outlet.id;
  if (hasMoved) publishIn(call, db)(null, { kind: 'rental_config_changed' });
  noteSignIn(db, device, caller.session!);
  return paired(call, tenantId, device);
}

/** A busy till sells that in months, but the next one counts on meanwhile. */
const NUMBERS_APART = 10_000;

/** Tills without a connection print their own count: two of an outlet must not call out the same number. */
const firstNumber = (db: Db, outlet_id: string): number =>
  db.list(devices, { outlet_id, device_kind: 'cashier' }).length * NUMBERS_APART;

/**
 * Prefers the outlet where this installation was last paired, if it is still open and the person
 * works there. Otherwise it takes the first open outlet of theirs, and refuses when there is none.
 */
function usualOutlet(db: Db, user: UserRow, install: DeviceRow[]): string {
  const open = db.list(outlets, { archived_at: null }).filter(({ id }) => worksAt(user, id));
  const last = open.find(({ id }) => id === install[0]?.outlet_id);
  return (last ?? open[0] ?? refuse(422, 'no_outlet')).id;
}

const paired = ({ signBearer }: Call, tenantId: string, device: DeviceRow): PairedDevice => ({
  device_id: device.id,
  tenant_id: tenantId,
  outlet_id: device.outlet_id,
  device_kind: device.device_kind,
  last_processed_seq: device.last_processed_seq,
  ...signBearer(deviceClaims(device, tenantId)),
});

/**
 * Turns a row into what the list shows. `shows_all_tills` is present only for a customer display
 * whose own till is missing or taken off.
 */
function listed(db: Db, device: DeviceRow): ListedDevice {
  const { id, outlet_id, device_kind, platform, form_factor, paired_at, last_seen_at, last_user_id } = device;
  // What was last heard from the device goes before what its row says. If nothing was heard, time
  // and version come from the row, and the number of unsent entries stays open.
  const heard = lastHeard(db.tenantId!, id);
  return {
    id,
    outlet_id,
    device_kind,
    platform,
    form_factor,
    paired_at,
    last_seen_at: heard ? new Date(heard.at).toISOString() : last_seen_at,
    last_user: db.find(users, last_user_id)?.display_name || null,
    app_version: heard?.version ?? device.app_version,
    outbox_pending: heard?.unsent,
    used_alone_by: usedAloneBy(device),
    is_own_phone: isOwnPhone(db, device),
    ...(device_kind === 'cfd' && !hasOwnTill(db, device) && { shows_all_tills: hasCounters(db, outlet_id) }),
  };
}

/** A tablet that was replaced leaves its display without one. */
const hasOwnTill = (db: Db, { beside_id }: DeviceRow): boolean =>
  Boolean(beside_id && db.find(devices, beside_id)?.removed_at === null);

/** More than one, of which each has a guest of its own. */
const hasCounters = (db: Db, outlet_id: string): boolean =>
  db
    .list(devices, { outlet_id, device_kind: 'cashier', removed_at: null })
    .filter(({ form_factor }) => form_factor !== 'phone').length > 1;

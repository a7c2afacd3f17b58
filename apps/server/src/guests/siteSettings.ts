import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { SITE_LEAD_MINUTES, SITE_REASON } from '@meradin/domain/outlet/siteOrders';
import {
  SiteOrderSettings,
  SiteSettingsAnswer,
  SiteSettingsChange,
  SiteSettingsQuery,
  UnblockSitePhone,
} from '@meradin/wire/guests/siteRequests';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { messageLocale } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { siteBlocks, siteRequests, siteSettings } from './siteRows.ts';

/** What guests read whom the shop can’t serve. Those whom people visit by appointment have no kitchen. */
const READY_REASONS: Record<ContactLocale, { kitchen: string[]; visit: string[] }> = {
  id: {
    kitchen: ['Dapur sedang penuh', 'Bahannya habis', 'Sudah mau tutup'],
    visit: ['Jam itu sudah penuh', 'Petugasnya sedang libur', 'Hari itu kami tutup'],
  },
  en: {
    kitchen: ['The kitchen is too busy', 'We’ve run out of ingredients', 'We’re about to close'],
    visit: ['That time is fully booked', 'Our staff member is off then', 'We’re closed that day'],
  },
  zh: {
    kitchen: ['厨房忙不过来', '食材用完了', '我们快打烊了'],
    visit: ['那个时间已约满', '服务人员那天休息', '那天我们不营业'],
  },
};
const ALL_READY = Object.values(READY_REASONS).flatMap(({ kitchen, visit }) => [
  String(kitchen),
  String(visit),
]);

const USUAL: SiteOrderSettings = {
  paused: false,
  lead_minutes: SITE_LEAD_MINUTES[2],
  decline_reasons: READY_REASONS.id.kitchen,
};

/** As often somebody may leave an order behind. */
const NO_SHOWS = 3;

const who = { can: 'settings.outlet.manage' } as const;
const query = SiteSettingsQuery;

export const siteSettingsRoutes = resource('site_settings', (route) => {
  route.get('/v1/site-order-settings', { who, query, answer: SiteSettingsAnswer }, (call) => {
    const { db, settings } = call;
    const all = outletsMeant(call).map((id) => settingsOf(db, id));
    return {
      settings: { ...(all[0] ?? USUAL), paused: all.length > 0 && all.every(({ paused }) => paused) },
      blocked: db
        .list(siteBlocks, { lifted_at: null }, { order: '-blocked_at' })
        .map(({ phone, blocked_at }) => ({ phone, blocked_at })),
      page_url: `${settings.url}/pesan`,
    };
  });

  route.patch('/v1/site-order-settings', { who, query, body: SiteSettingsChange }, (call) =>
    change(call, call.body),
  );
  route.put('/v1/site-order-settings', { who, query, body: SiteOrderSettings }, (call) =>
    change(call, call.body),
  );

  route.post('/v1/site-order-settings/unblock', { who, body: UnblockSitePhone }, ({ db, body, now }) => {
    for (const { id } of db.list(siteBlocks, { phone: body.phone, lifted_at: null })) {
      db.update(siteBlocks, id, { lifted_at: now });
    }
  });
});

export function settingsOf(db: Db, outletId: string): SiteOrderSettings {
  const {
    id: _id,
    paused_until: _until,
    ...settings
  } = db.find(siteSettings, outletId) ?? {
    id: outletId,
    paused_until: null,
    ...USUAL,
  };
  // Whoever has changed them keeps theirs, whatever language the outlet writes in.
  if (!ALL_READY.includes(String(settings.decline_reasons))) return settings;
  const outlet = db.find(outlets, outletId);
  const { kitchen, visit } = READY_REASONS[messageLocale(outlet ?? {})];
  return { ...settings, decline_reasons: outlet?.vertical === 'fnb' ? kitchen : visit };
}

export function isPausedToday(db: Db, outletId: string): boolean {
  const settings = db.find(siteSettings, outletId);
  return settings?.paused === true && Boolean(settings.paused_until);
}

/** Without an outlet: all at which the caller works. */
function outletsMeant({ db, query, user }: BusinessCall & { query: SiteSettingsQuery }): string[] {
  if (query.outlet_id) return [db.get(outlets, query.outlet_id).id];
  return db
    .list(outlets, { archived_at: null })
    .map(({ id }) => id)
    .filter((id) => worksAt(user, id));
}

function change(
  call: BusinessCall & { query: SiteSettingsQuery },
  { only_today, ...wanted }: SiteSettingsChange,
): void {
  const { db, now, publish } = call;
  const reasons = wanted.decline_reasons?.map((reason) => reason.trim().toLowerCase()) ?? [];
  if (new Set(reasons).size < reasons.length || reasons.some((reason) => reason.length < SITE_REASON.min)) {
    refuse(422, 'site_reasons_invalid', { fields: ['decline_reasons'] });
  }
  for (const id of outletsMeant(call)) {
    const paused_until =
      wanted.paused && only_today ? tempOutDefaultUntil(new Date(now), db.get(outlets, id)) : null;
    const changed = { ...wanted, ...(wanted.paused !== undefined && { paused_until }) };
    if (db.find(siteSettings, id)) db.update(siteSettings, id, changed);
    else db.insert(siteSettings, { id, ...settingsOf(db, id), ...changed });
    publish(id, { kind: 'site_requests_changed' });
  }
}

export const isBlocked = (db: Db, phone: string): boolean =>
  db.first(siteBlocks, { phone, lifted_at: null }) !== undefined;

/** Blocks whoever has left too many orders behind since they were last forgiven. */
export function blockIfAgain(db: Db, phone: string, now: string): void {
  const forgiven = db
    .list(siteBlocks, { phone })
    .map(({ lifted_at }) => lifted_at ?? '')
    .sort()
    .at(-1);
  const missed = db
    .list(siteRequests, { contact_phone: phone, status: 'no_show' })
    .filter(({ created_at }) => created_at > (forgiven ?? ''));
  if (missed.length >= NO_SHOWS && !isBlocked(db, phone)) db.insert(siteBlocks, { phone, blocked_at: now });
}

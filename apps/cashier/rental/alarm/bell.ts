import type { RentalConfig } from '@meradin/domain/rental/config';
import { RENTAL_RE_RING_SEC } from '@meradin/domain/rental/session/alarmState';
import { getPairing, subscribePairing } from '../../api/device/pairing';
import { soleCashierDevice } from '../../api/device/soleCashierDevice';
import {
  loadCachedRentalConfig,
  peekCachedRentalConfig,
  peekRentalOutlet,
  subscribeRentalConfigCache,
} from '../../api/rental/rentalConfig';
import { currentLang, currentLocale, translate } from '../../i18n/translate';
import { allOf } from '../../platform/allOf';
import { createStore, useStore } from '../../platform/createStore';
import type { DeviceAlarm } from '../../platform/deviceAlarm';
import { deviceAlarms } from '../../platform/deviceAlarms';
import { isPhoneNow } from '../../platform/isPhoneNow';
import { lifecycle } from '../../platform/lifecycle';
import { ring } from '../../platform/media/ringSound';
import type { RingSound } from '../../platform/media/ringTones';
import { speak } from '../../platform/media/speak';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { followRentalBoard } from '../session/followBoard';
import { isLive } from '../session/reading';
import { getRentalClockOffsetMs, getRentalView, rentalNow, subscribeRental } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import { ringSoundOf } from './alarmSound';
import { dismissedThrough, subscribeAlarmDismiss } from './dismissals';
import { type UnitAlarm, unitAlarms } from './unitAlarms';

const RING_MS = 10_000;
/** A page that nobody has touched yet stays silent; it may be touched at any moment. */
const TRY_AGAIN_SEC = 3;
/** Pauses end and halls close by themselves. */
const LOOK_AGAIN_SEC = 30;
/** How often a phone looks whether another till hears the alarms. */
const OTHER_TILLS_MS = 300_000;
/** How often the system rings for an application that is closed. */
const SYSTEM_RINGS = 5;

const ringing = createStore<readonly UnitAlarm[]>([], 'device');
/** Whose time is up and who still has to be seen to, the longest over first. */
export const useRingingAlarms = () => useStore(ringing);

/** False where somebody has refused the device's notifications, so that a closed application stays silent. */
const systemRings = createStore(true, 'device');
export const useSystemRings = () => useStore(systemRings);

/** Somebody plays, and this device has to tell when their time is up: a dark screen tells nobody. */
const staysAwake = createStore(false, 'device');
export const useStaysAwake = () => useStore(staysAwake);

export const rentsAt = (config: RentalConfig | null | undefined, outletId: string | undefined): boolean =>
  config?.feature_enabled === true && config.units.some((unit) => unit.outlet_id === outletId);

const labelOf = ({ session, player }: UnitAlarm): string =>
  [unitCodeOf(session.table_id), player?.label].filter(Boolean).join(', ');

const say = (key: string, unit: string) => translate(key, currentLang() ?? 'ID', { unit });

/**
 * Rings for as long as the application runs, whoever is signed in and whatever the screen shows: a till that waits for
 * a PIN has to be heard, too.
 */
export function startBell(): () => void {
  running ??= followTill();
  return () => {
    running?.();
    running = null;
  };
}
let running: (() => void) | null = null;

function followTill(): () => void {
  let followed: { outletId: string; end: () => void } | null = null;
  const follow = () => {
    const outletId = getPairing()?.outletId;
    const wanted = outletId && rentsAt(peekCachedRentalConfig(), outletId) ? outletId : null;
    if (wanted === (followed?.outletId ?? null)) return;
    followed?.end();
    followed = wanted ? { outletId: wanted, end: watch(wanted) } : null;
  };
  const ends = [subscribePairing(follow), subscribeRentalConfigCache(follow)];
  void loadCachedRentalConfig().then(follow);
  follow();
  return () => {
    allOf(ends)();
    followed?.end();
  };
}

function watch(outletId: string): () => void {
  let alarms: readonly UnitAlarm[] = [];
  let lookAt = 0;
  let silence: (() => void) | null = null;
  let isStarting = false;
  /** By the alarm: when it last sounded, and for which second. */
  const rung = new Map<string, { ringAt: number; at: number }>();

  const settings = () => peekRentalOutlet(outletId);
  // A phone that is the only till has to ring, whatever was chosen for phones.
  let isAlone = false;
  const isQuietPhone = () => isPhoneNow() && !isAlone && settings()?.settings['phone_alarm'] !== true;
  const lookForTills = async () => {
    if (!isPhoneNow()) return;
    // Who can't ask goes on as before.
    isAlone = await soleCashierDevice(outletId).catch(() => isAlone);
  };
  /** What this device rings with; null where it is to be silent. */
  const soundNow = (): RingSound | null =>
    isQuietPhone() ? null : ringSoundOf(settings()?.settings['alarm_sound']);

  const lookAgain = () => {
    lookAt = 0;
    step();
  };

  function step(): void {
    const now = rentalNow(outletId);
    if (now >= lookAt) {
      lookAt = now + LOOK_AGAIN_SEC;
      const { sessions } = getRentalView(outletId);
      staysAwake.set(!isQuietPhone() && sessions.some(isLive));
      const all = unitAlarms(sessions, now, settings()?.hours ?? null);
      alarms = all.filter(({ id, ringAt }) => ringAt > (dismissedThrough(id) ?? 0));
      void tellSystem(alarms, now);
    }
    const due = alarms.filter(({ ringAt }) => ringAt <= now);
    ringing.set((before) =>
      due.length === before.length && due.every((alarm, at) => alarm === before[at]) ? before : due,
    );
    if (due.length === 0) {
      silence?.();
      silence = null;
      rung.clear();
      return;
    }
    const isNews = due.some(({ id, ringAt }) => {
      const last = rung.get(id);
      return last?.ringAt !== ringAt || now - last.at >= RENTAL_RE_RING_SEC;
    });
    if (isNews) void sound(due, now);
  }

  async function sound(due: readonly UnitAlarm[], now: number): Promise<void> {
    const tone = soundNow();
    // Behind another application the system rings.
    if (!tone || isStarting || (deviceAlarms.isAvailable() && !lifecycle.isForeground())) return;
    const news = due.filter(({ id, ringAt }) => rung.get(id)?.ringAt !== ringAt);
    isStarting = true;
    silence?.();
    silence = await ring(tone, RING_MS).finally(() => {
      isStarting = false;
    });
    const at = silence ? now : now - RENTAL_RE_RING_SEC + TRY_AGAIN_SEC;
    for (const { id, ringAt } of due) rung.set(id, { ringAt, at });
    if (!silence || settings()?.settings['voice_announce'] !== true) return;
    const locale = currentLocale();
    for (const alarm of news) speak(say('rental.alarm.announceTpl', labelOf(alarm)), locale);
  }

  async function tellSystem(all: readonly UnitAlarm[], now: number): Promise<void> {
    if (!deviceAlarms.isAvailable()) return;
    const tone = soundNow();
    const planned = tone ? all.flatMap((alarm) => systemAlarms(alarm, tone, now)) : [];
    const allowed = await deviceAlarms
      .keep(planned, translate('rental.alarm.channel', currentLang() ?? 'ID'))
      .catch(() => false);
    systemRings.set(allowed);
  }

  /** The system's clock is the device's, whatever the server's says. */
  function systemAlarms(alarm: UnitAlarm, tone: RingSound, now: number): DeviceAlarm[] {
    const { session, dueAt, ringAt } = alarm;
    const offset = getRentalClockOffsetMs(outletId);
    const unit = labelOf(alarm);
    const at = (second: number, word: 'up' | 'soon'): DeviceAlarm => ({
      // A clock that is put right by a second or two changes nothing.
      id: [alarm.id, word, second, Math.round(offset / 30_000), tone, unit].join(' '),
      atMs: second * 1000 - offset,
      title: say(`rental.alarm.${word}Tpl`, unit),
      body: translate(`rental.alarm.${word}Sub`, currentLang() ?? 'ID'),
      sound: tone,
      about: session.id,
    });
    const warning = ringAt - (session.record.terms.warningMinutes ?? 0) * 60;
    const rings = Array.from({ length: SYSTEM_RINGS }, (_, turn) => ringAt + turn * RENTAL_RE_RING_SEC);
    return [
      ...(dueAt === ringAt && warning < ringAt && warning > now ? [at(warning, 'soon')] : []),
      ...rings.filter((second) => second > now).map((second) => at(second, 'up')),
    ];
  }

  void lookForTills();
  const looking = tickSetInterval(() => void lookForTills(), OTHER_TILLS_MS);
  const tick = tickSetInterval(step, 1_000);
  const ends = [followRentalBoard(outletId), subscribeRental(lookAgain), subscribeAlarmDismiss(lookAgain)];
  step();
  return () => {
    tickClearInterval(tick);
    tickClearInterval(looking);
    allOf(ends)();
    silence?.();
    ringing.set([]);
    staysAwake.set(false);
    void deviceAlarms.keep([], '').catch(() => undefined);
  };
}

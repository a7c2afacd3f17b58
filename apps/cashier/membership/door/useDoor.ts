import { isOneChain } from '@meradin/domain/membership/periods';
import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { MemberSettings } from '@meradin/wire/membership/memberSettings';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useEffect, useMemo, useRef } from 'react';
import { getPairing } from '../../api/device/pairing';
import { clockNow } from '../../api/http/serverClock';
import { searchMemberships } from '../../api/membership/memberships';
import { currentStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { playScanCue } from '../../platform/media/scanCue';
import { ensureCanPrint } from '../../printer/printSupport';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { memberByCard, personOf } from '../members/findMembers';
import { useMemberSettings } from '../members/useMemberSettings';
import { type OutletMembers, useOutletMembers } from '../members/useOutletMembers';
import { printCheckinSlip } from '../sale/memberSlips';
import {
  beginDoorDay,
  changeShown,
  type DoorCase,
  doorCases,
  endCase,
  passShown,
  setAside,
  setAsideLate,
  showCase,
} from './doorCases';
import { doorClasses } from './doorClasses';
import { type DoorOutcome, doorPolicy } from './doorPolicy';
import { type Judgement, judgeMember } from './judgeMember';
import { recordCheckin } from './recordCheckin';

/** So long somebody sees that they may enter before it is written down. */
export const AUTO_IN_MS = 3_000;

export interface JudgedCase extends DoorCase, Judgement {
  outcome: DoorOutcome;
  memberNo: string | null;
  className: string | null;
  /** Paid already, and to begin later. */
  next: MembershipRow | null;
}

/** The period that goes on from the one by which somebody was judged. */
const nextPeriod = (
  rows: readonly MembershipRow[],
  { row }: Judgement,
  today: string,
): MembershipRow | null =>
  rows
    .filter(
      (each) => row && !each.cancelled && each.seq >= 0 && each.starts_on > today && isOneChain(each, row),
    )
    .sort((one, other) => one.starts_on.localeCompare(other.starts_on))[0] ?? null;

/** They have a membership that doesn't let them in today. */
const NO_ENTRY: readonly Judgement['judged'][] = ['expired', 'over_limit', 'frozen', 'not_started'];

export const USUAL_RULES: Pick<
  MemberSettings,
  'door_expired' | 'door_not_started' | 'scan_auto_in' | 'duplicate_window_min' | 'expiring_days'
> = {
  door_expired: 'refuse_offer_renewal',
  door_not_started: 'refuse_offer_renewal',
  scan_auto_in: true,
  duplicate_window_min: 60,
  expiring_days: 7,
};

export interface Door {
  members: OutletMembers;
  shown: JudgedCase | null;
  aside: readonly JudgedCase[];
  now: number;
  /** Somebody was found by name or number. */
  meet: (person: { customerId: string; name: string; phone?: string | null }) => Promise<void>;
  /** A card was held before the scanner. */
  scan: (code: string) => Promise<void>;
  letIn: (one: JudgedCase, how?: Pick<Parameters<typeof recordCheckin>[0], 'decision' | 'approval'>) => void;
}

export function useDoor(outlet: Outlet): Door {
  const t = useT();
  const toast = useToast();
  const now = useMinuteNow(true, 15_000);
  const members = useOutletMembers(outlet);
  const settings = useMemberSettings(outlet.id);
  const rules = settings ?? USUAL_RULES;
  const prints = settings?.print_checkin_slip === true;
  const classOf = useStore(doorClasses);
  const { shown, aside } = useStore(doorCases);
  const today = businessToday(now, members.clock);
  useEffect(() => beginDoorDay(today), [today]);

  const judge = useCallback(
    (one: DoorCase): JudgedCase => {
      const known = members.rowsFor(one.customerId);
      const rows = known.length > 0 ? known : (one.found ?? []);
      const at = clockNow();
      const pending = members.pending.filter(({ customerId }) => customerId === one.customerId);
      const asMember = judgeMember(rows, { now: at, clock: members.clock, settings: rules, pending });
      const attends = classOf?.(one.customerId, at) ?? null;
      // Whoever comes for what they have paid otherwise needs no membership for it.
      const comesByClass =
        attends &&
        (one.isForClass || (attends.isPaid && !attends.isAttended && NO_ENTRY.includes(asMember.judged)));
      const judgement: Judgement = comesByClass
        ? { ...asMember, judged: 'no_membership', expiring: false, row: null }
        : asMember;
      const next = nextPeriod(rows, judgement, businessToday(at, members.clock));
      const about = {
        fromScan: one.fromScan,
        expiring: judgement.expiring,
        classToday: attends !== null && !attends.isAttended,
        hasNext: next !== null,
      };
      return {
        ...one,
        ...judgement,
        // Whoever is in already is written down.
        isPassed: one.isPassed === true && !one.isInside && judgement.judged !== 'duplicate',
        next,
        outcome: doorPolicy(judgement.judged, rules, about),
        memberNo: personOf(one.customerId, rows).memberNo,
        className: attends?.name ?? null,
      };
    },
    [members, rules, classOf],
  );

  const record: Door['letIn'] = useCallback(
    (one, how = { decision: 'in' }) => {
      const deviceId = getPairing()?.deviceId;
      if (!deviceId) return;
      const isRefused = how.decision === 'refused';
      const classOnly = !isRefused && one.row === null && one.className !== null;
      if (isRefused) endCase(one.customerId);
      else showCase({ ...one, insideAt: undefined, isInside: true, isForClass: classOnly });
      if (!isRefused && prints && ensureCanPrint()) {
        const at = clockAt(clockNow(), langToLocale('ID'));
        void printCheckinSlip(
          { tenantName: outlet.name, memberName: one.name, memberNo: one.memberNo ?? undefined, atLabel: at },
          `checkin:${one.customerId}:${Date.now()}`,
        );
      }
      recordCheckin({
        outletId: outlet.id,
        deviceId,
        customerId: one.customerId,
        ...how,
        // The server doesn't know yet what this till has just sold.
        membershipId: one.row && one.row.seq >= 0 ? one.row.id : undefined,
        shownJudged: classOnly && one.judged !== 'duplicate' ? 'ok' : one.judged,
        classOnly,
      }).catch(() => {
        endCase(one.customerId);
        toast.show(t('mbr.door.notKept', { name: one.name }), { tone: 'danger' });
      });
    },
    [outlet, prints, t, toast],
  );

  /** The next one is here: whoever may enter has entered. */
  const finishShown = useCallback(
    (nextId: string) => {
      const { shown: before } = doorCases.get();
      if (!before || before.isInside || before.customerId === nextId) return;
      const judged = judge(before);
      const isScanned = rules.scan_auto_in && before.fromScan && !before.isHeld;
      if (before.insideAt || (isScanned && judged.judged === 'ok')) record(judged);
    },
    [judge, record, rules],
  );

  const letIn: Door['letIn'] = useCallback(
    (one, how) => {
      if (how?.decision !== 'refused') finishShown(one.customerId);
      record(one, how);
    },
    [finishShown, record],
  );

  const place = useCallback(
    (one: DoorCase) => {
      const { shown: before } = doorCases.get();
      // A card that is held before the scanner twice means one visit.
      if (before?.insideAt && before.customerId === one.customerId) return;
      finishShown(one.customerId);
      const judged = judge(one);
      const { tone, actions } = judged.outcome;
      playScanCue(tone === 'rose' ? 'warn' : 'hit');
      if (tone === 'rose' || ['frozen', 'over_limit'].includes(judged.judged)) return setAside(one);
      showCase({ ...one, ...(actions[0] === 'in_auto' && { insideAt: Date.now() + AUTO_IN_MS }) });
    },
    [judge, finishShown],
  );
  /** The server took a while, and somebody else may stand there by now: then this one is next. */
  const placeLate = useCallback(
    (one: DoorCase, before: DoorCase | null) => {
      const { shown: now } = doorCases.get();
      const isOther = now !== null && now.customerId !== before?.customerId && !now.isInside && !now.insideAt;
      if (isOther) setAsideLate(one);
      else place(one);
    },
    [place],
  );

  const meet: Door['meet'] = useCallback(
    async ({ customerId, name, phone }) => {
      const one = { customerId, name, fromScan: false };
      if (members.rowsFor(customerId).length > 0 || currentStatus() === 'offline') return place(one);
      // They may be a member of another outlet, or have ended long ago.
      const { shown: before } = doorCases.get();
      // Many may have the same name.
      const rows = await searchMemberships(outlet.id, phone || name).catch(() => []);
      placeLate({ ...one, found: rows.filter(({ customer_id }) => customer_id === customerId) }, before);
    },
    [members, outlet.id, place, placeLate],
  );

  const scan: Door['scan'] = useCallback(
    async (code) => {
      const { shown: before } = doorCases.get();
      const here = memberByCard(members.rows, code);
      if (here) return place({ customerId: here.customerId, name: here.name, fromScan: true });
      const found = await searchMemberships(outlet.id, code).catch(() => null);
      const there = found && memberByCard(found, code);
      if (there) {
        const { customerId, name, rows } = there;
        return placeLate({ customerId, name, fromScan: true, found: rows }, before);
      }
      const { shown: now } = doorCases.get();
      if (now && now.customerId === before?.customerId) {
        finishShown('');
        passShown();
      }
      playScanCue('warn');
      toast.show(t(found ? 'mbr.door.unknownCard' : 'mbr.door.notAsked', { code }), { tone: 'warn' });
    },
    [members, outlet.id, place, placeLate, finishShown, t, toast],
  );

  // Who stepped aside and has renewed meanwhile is the next one.
  useEffect(() => {
    if (shown && !shown.isInside) return;
    const ready = aside.find((one) => judge(one).judged === 'ok');
    if (ready) showCase(ready);
  }, [shown, aside, judge]);
  useAutoIn(
    shown,
    useCallback((one) => letIn(judge(one)), [judge, letIn]),
  );

  return {
    members,
    now,
    shown: useMemo(() => shown && judge(shown), [shown, judge]),
    aside: useMemo(() => aside.map(judge), [aside, judge]),
    meet,
    scan,
    letIn,
  };
}

/** Whoever leaves this screen in between can't stop them any more, so they have come in then. */
function useAutoIn(shown: DoorCase | null, letIn: (one: DoorCase) => void): void {
  const latest = useRef(letIn);
  latest.current = letIn;
  useEffect(() => {
    if (!shown?.insideAt) return;
    const timer = setTimeout(() => latest.current(shown), Math.max(0, shown.insideAt - Date.now()));
    return () => clearTimeout(timer);
  }, [shown]);
  useEffect(
    () => () => {
      const { shown: last } = doorCases.get();
      if (last?.insideAt) latest.current(last);
    },
    [],
  );
}

/** They are to wait after all. */
export const holdShown = (): void => changeShown({ insideAt: undefined, isHeld: true });

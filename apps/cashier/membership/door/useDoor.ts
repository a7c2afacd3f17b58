import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useEffect, useEffectEvent, useMemo } from 'react';
import { searchMemberships } from '../../api/membership/memberships';
import { currentStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { playScanCue } from '../../platform/media/scanCue';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { memberByCard } from '../members/findMembers';
import { useMemberSettings } from '../members/useMemberSettings';
import { type OutletMembers, useOutletMembers } from '../members/useOutletMembers';
import {
  beginDoorDay,
  type DoorCase,
  doorCases,
  passShown,
  setAside,
  setAsideLate,
  showCase,
} from './doorCases';
import { doorClasses } from './doorClasses';
import { type DoorRules, type JudgedCase, judgeCase } from './judgeCase';
import { type Decision, useCheckins } from './useCheckins';

/** So long somebody sees that they may enter before it is written down. */
export const AUTO_IN_MS = 3_000;

const USUAL_RULES: DoorRules = {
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
  /** Somebody was found by name or number. */
  meet: (person: { customerId: string; name: string; phone?: string | null }) => Promise<void>;
  /** A card was held before the scanner. */
  scan: (code: string) => Promise<void>;
  letIn: (one: JudgedCase, how?: Decision) => void;
  refuse: (one: JudgedCase) => void;
}

export function useDoor(outlet: Outlet): Door {
  const t = useT();
  const toast = useToast();
  const members = useOutletMembers(outlet);
  const rules = useMemberSettings(outlet.id) ?? USUAL_RULES;
  const classOf = useStore(doorClasses);
  const { enter, refuse } = useCheckins(outlet);
  const { shown, aside } = useStore(doorCases);
  const today = businessToday(useMinuteNow(true, 15_000), members.clock);
  useEffect(() => beginDoorDay(today), [today]);

  const judge = useCallback(
    (one: DoorCase) => judgeCase(one, members, rules, classOf),
    [members, rules, classOf],
  );

  /** The next one is here: whoever may enter has entered. */
  const finishShown = (nextId?: string) => {
    const { shown: before } = doorCases.get();
    if (!before || before.isInside || before.customerId === nextId) return;
    const judged = judge(before);
    const isScanned = rules.scan_auto_in && before.fromScan && !before.isHeld;
    if (before.insideAt || (isScanned && judged.judged === 'ok')) enter(judged);
  };
  const letIn: Door['letIn'] = (one, how) => {
    finishShown(one.customerId);
    enter(one, how);
  };

  /** Whoever has come while the server was asked stays until they are let in: this one is next. */
  const place = (one: DoorCase, other?: DoorCase | null) => {
    if (other && !other.isInside && !other.insideAt) return setAsideLate(one);
    const { shown: before } = doorCases.get();
    // A card that is held before the scanner twice means one visit.
    if (before?.insideAt && before.customerId === one.customerId) return;
    finishShown(one.customerId);
    const { judged, outcome } = judge(one);
    playScanCue(outcome.tone === 'rose' ? 'warn' : 'hit');
    if (outcome.tone === 'rose' || judged === 'frozen' || judged === 'over_limit') return setAside(one);
    showCase({ ...one, ...(outcome.actions[0] === 'in_auto' && { insideAt: Date.now() + AUTO_IN_MS }) });
  };
  /** What the server knows by a card or name, and who has come meanwhile. */
  const ask = async (text: string) => {
    const before = doorCases.get().shown?.customerId;
    const rows = await searchMemberships(outlet.id, text).catch(() => null);
    const { shown: now } = doorCases.get();
    return { rows, other: now?.customerId === before ? null : now };
  };

  const meet: Door['meet'] = async ({ customerId, name, phone }) => {
    const one = { customerId, name, fromScan: false };
    if (members.rowsFor(customerId).length > 0 || currentStatus() === 'offline') return place(one);
    // They may be a member of another outlet, or have ended long ago. Many may have the same name.
    const { rows, other } = await ask(phone || name);
    place({ ...one, found: rows?.filter(({ customer_id }) => customer_id === customerId) }, other);
  };
  const scan: Door['scan'] = async (code) => {
    const here = memberByCard(members.rows, code);
    if (here) return place({ customerId: here.customerId, name: here.name, fromScan: true });
    const { rows, other } = await ask(code);
    const there = rows && memberByCard(rows, code);
    if (there) {
      const { customerId, name, rows: found } = there;
      return place({ customerId, name, fromScan: true, found }, other);
    }
    if (!other) {
      finishShown();
      passShown();
    }
    playScanCue('warn');
    toast.show(t(rows ? 'mbr.door.unknownCard' : 'mbr.door.notAsked', { code }), { tone: 'warn' });
  };

  // Who stepped aside and has renewed meanwhile is the next one.
  useEffect(() => {
    if (shown && !shown.isInside) return;
    const ready = aside.find((one) => judge(one).judged === 'ok');
    if (ready) showCase(ready);
  }, [shown, aside, judge]);
  useAutoIn(shown, (one) => letIn(judge(one)));

  return {
    members,
    shown: useMemo(() => shown && judge(shown), [shown, judge]),
    aside: useMemo(() => aside.map(judge), [aside, judge]),
    meet,
    scan,
    letIn,
    refuse,
  };
}

/** Whoever leaves this screen in between can't stop them any more, so they have come in then. */
function useAutoIn(shown: DoorCase | null, letIn: (one: DoorCase) => void): void {
  const enter = useEffectEvent(letIn);
  useEffect(() => {
    if (!shown?.insideAt) return;
    const timer = setTimeout(() => enter(shown), Math.max(0, shown.insideAt - Date.now()));
    return () => clearTimeout(timer);
  }, [shown]);
  useEffect(
    () => () => {
      const { shown: last } = doorCases.get();
      if (last?.insideAt) enter(last);
    },
    [],
  );
}

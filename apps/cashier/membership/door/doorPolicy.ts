import type { DoorJudged } from '@meradin/domain/membership/judgeAtDoor';
import type { MemberSettings } from '@meradin/wire/membership/memberSettings';

export type DoorAction =
  | 'in'
  | 'in_auto'
  | 'in_flag'
  | 'in_again'
  | 'pin_in'
  | 'refuse'
  | 'renew'
  | 'begin_next'
  | 'end_freeze_in'
  | 'view'
  | 'sell'
  | 'day_pass'
  | 'cancel';

export interface DoorOutcome {
  tone: 'green' | 'gold' | 'rose';
  /** The first one is what most people want then. */
  actions: readonly DoorAction[];
}

export interface DoorContext {
  /** Found by their card, not by a search. */
  fromScan: boolean;
  expiring: boolean;
  /** They have a place in a class that begins or runs now. */
  classToday: boolean;
  /** What follows is paid already. */
  hasNext?: boolean;
}

type Rules = Pick<MemberSettings, 'door_expired' | 'door_not_started' | 'scan_auto_in'>;

const ENDED: Record<MemberSettings['door_expired'], readonly DoorAction[]> = {
  allow_flag: ['in_flag', 'renew'],
  pin_override: ['pin_in', 'renew', 'refuse'],
  refuse_offer_renewal: ['renew', 'pin_in', 'refuse'],
};

/** What the door says about a judgement, and what can be done then. */
export function doorPolicy(judged: DoorJudged, rules: Rules, about: DoorContext): DoorOutcome {
  switch (judged) {
    case 'ok': {
      const first = rules.scan_auto_in && about.fromScan && !about.expiring ? 'in_auto' : 'in';
      return about.expiring
        ? { tone: 'gold', actions: [first, 'renew', 'view'] }
        : { tone: 'green', actions: [first, 'view'] };
    }
    case 'over_limit':
      // Nobody pays once more for what they have.
      if (about.hasNext) return { tone: 'gold', actions: ['begin_next', 'pin_in', 'refuse'] };
      return { tone: 'rose', actions: ENDED[rules.door_expired] ?? ENDED.refuse_offer_renewal };
    case 'expired':
      return { tone: 'rose', actions: ENDED[rules.door_expired] ?? ENDED.refuse_offer_renewal };
    case 'not_started':
      return {
        tone: 'rose',
        actions: rules.door_not_started === 'allow_flag' ? ['in_flag'] : ['pin_in', 'refuse'],
      };
    case 'frozen':
      return { tone: 'gold', actions: ['end_freeze_in', 'pin_in', 'refuse'] };
    case 'duplicate':
      return { tone: 'gold', actions: ['in_again', 'cancel'] };
    case 'no_membership':
      return about.classToday
        ? { tone: 'green', actions: ['in', 'sell', 'cancel'] }
        : { tone: 'rose', actions: ['sell', 'day_pass', 'cancel'] };
    case 'unknown_customer':
      return { tone: 'rose', actions: ['cancel'] };
  }
}

/** What an action writes down; null for those that lead somewhere else. */
export function decisionOf(action: DoorAction): 'in' | 'in_override' | 'refused' | null {
  if (action === 'pin_in') return 'in_override';
  if (action === 'refuse') return 'refused';
  return ['in', 'in_auto', 'in_flag', 'in_again'].includes(action) ? 'in' : null;
}

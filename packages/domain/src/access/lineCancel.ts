import { CAP_LINE_CANCEL, CAP_LINE_CANCEL_PREPARED, type CapMode } from './permissions.ts';
import type { Role, RoleKey } from './roles.ts';

/** How strict a business is with one capability. */
export interface ModalSetting {
  /** By the business itself, not by default. */
  configured: boolean;
  modes: Partial<Record<Role, CapMode>>;
}

export interface LineCancelSettings {
  /** For lines that the kitchen hasn't started. */
  cancel: ModalSetting;
  prepared: ModalSetting;
}

/** What the kitchen has made of a line that was sent. */
export interface LineKitchenFacts {
  kitchenState?: string | null;
  /** Although the state doesn't say so. */
  kitchenStarted?: boolean;
  /** Nothing to cook: it is handed over as it is. */
  noPrep?: boolean;
}

/** The same, as far as an approver's rights depend on it. */
export interface LineApprovalFacts {
  usesKds: boolean;
  started: boolean;
}

type LineCancelCapability = typeof CAP_LINE_CANCEL | typeof CAP_LINE_CANCEL_PREPARED;

/** What it takes to cancel a line. The PIN is one's own, an approval somebody else's. */
export type LineCancelDecision =
  | { kind: 'locked'; why: 'cancelled' | 'kitchen' }
  | { kind: 'locked'; why: 'denied'; capability: LineCancelCapability }
  | { kind: 'reason' }
  | { kind: 'self_pin' | 'approval'; capability: LineCancelCapability };

const STARTED: (string | null | undefined)[] = ['preparing', 'ready', 'served'];
const WAITING: (string | null | undefined)[] = ['pending', 'held', '', null, undefined];

/** Only a kitchen with a display says what it has started. */
export function lineCancelStarted({ usesKds, line }: { usesKds: boolean; line: LineKitchenFacts }): boolean {
  if (!usesKds) return false;
  return (
    STARTED.includes(line.kitchenState) ||
    (WAITING.includes(line.kitchenState) && line.kitchenStarted === true)
  );
}

export interface LineCancelQuestion {
  line: LineKitchenFacts;
  role: RoleKey;
  isOwner?: boolean;
  settings: LineCancelSettings;
  usesKds: boolean;
  /** Whether the kitchen keeps what it has begun while the business hasn't decided about that. */
  unconfiguredKitchenLock?: boolean;
}

export function decideLineCancel(question: LineCancelQuestion): LineCancelDecision {
  const { line, isOwner, role, settings, usesKds, unconfiguredKitchenLock = true } = question;
  if (line.kitchenState === 'cancelled') return { kind: 'locked', why: 'cancelled' };
  const isWaiting = line.kitchenState === 'pending' || (line.noPrep && line.kitchenState !== 'served');
  const keepsBegun = usesKds && unconfiguredKitchenLock && !settings.prepared.configured;
  if (keepsBegun && !isWaiting) return { kind: 'locked', why: 'kitchen' };

  const started = lineCancelStarted({ usesKds, line });
  const { mode, capability } = judgeLineCancel(isOwner ? 'owner' : role, started, settings);
  if (mode === null || mode === 'allow') return { kind: 'reason' };
  return mode === 'deny' ? { kind: 'locked', why: 'denied', capability } : { kind: mode, capability };
}

const STRICTNESS: Record<CapMode, number> = { allow: 0, self_pin: 1, approval: 2, deny: 3 };

interface Judged {
  /** Null while the business hasn't decided. */
  mode: CapMode | null;
  capability: LineCancelCapability;
}

/** Who cancels what the kitchen has started needs both rights; the stricter one counts. */
function judgeLineCancel(role: RoleKey, started: boolean, { cancel, prepared }: LineCancelSettings): Judged {
  const plain: Judged = { mode: modeIn(cancel, role), capability: CAP_LINE_CANCEL };
  const cooked = started ? modeIn(prepared, role) : null;
  if (cooked === null) return plain;
  const isPlainStricter = plain.mode !== null && STRICTNESS[plain.mode] > STRICTNESS[cooked];
  return isPlainStricter ? plain : { mode: cooked, capability: CAP_LINE_CANCEL_PREPARED };
}

function modeIn({ configured, modes }: ModalSetting, role: RoleKey): CapMode | null {
  if (!configured) return null;
  if (role === 'owner') return 'allow';
  return (role && modes[role]) || 'deny';
}

const APPROVERS = ['owner', 'manager', 'cashier', 'waiter', 'accountant', 'kitchen'] as const;
export type ApproverRole = (typeof APPROVERS)[number];

export const approverRoleOf = (role: string): ApproverRole | '' =>
  APPROVERS.find((approver) => approver === role) ?? '';

/** Whoever could cancel the line without anyone else may also approve it. */
export function roleMayApprove(
  role: ApproverRole | '',
  capability: string,
  settings: LineCancelSettings,
  line?: LineApprovalFacts,
): boolean {
  if (role === 'owner' || role === '') return role === 'owner';
  const isPrepared = capability === CAP_LINE_CANCEL_PREPARED;
  const usual = (isPrepared ? settings.prepared : settings.cancel).modes[role];
  if (!line || (isPrepared && !settings.prepared.configured)) return isEnough(usual);
  const judged = judgeLineCancel(role, isPrepared || (line.usesKds && line.started), settings);
  return isEnough(judged.mode ?? usual);
}

const isEnough = (mode: CapMode | undefined): boolean => mode === 'allow' || mode === 'self_pin';

export interface Approver {
  userId: string;
  name: string;
  role: ApproverRole;
}

export function eligibleApprovers(
  staff: readonly { id: string; displayName: string; role: string; archivedAt?: string | null }[],
  capability: string,
  settings: LineCancelSettings,
  line?: LineApprovalFacts,
): Approver[] {
  return staff.flatMap(({ id, displayName, role: given, archivedAt }) => {
    const role = approverRoleOf(given);
    if (archivedAt || !role || !roleMayApprove(role, capability, settings, line)) return [];
    return [{ userId: id, name: displayName, role }];
  });
}

import { expect, test } from 'vitest';
import {
  decideLineCancel,
  eligibleApprovers,
  type LineCancelQuestion,
  type LineCancelSettings,
  type LineKitchenFacts,
  type ModalSetting,
  roleMayApprove,
} from './lineCancel.ts';
import type { CapMode } from './permissions.ts';
import type { RoleKey } from './roles.ts';

const undecided: ModalSetting = { configured: false, modes: { manager: 'allow', cashier: 'approval' } };
const forCashier = (cashier: CapMode, manager: CapMode = 'allow'): ModalSetting => ({
  configured: true,
  modes: { cashier, manager },
});
const usual: LineCancelSettings = { cancel: undecided, prepared: undecided };

const decide = (line: LineKitchenFacts, more: Partial<LineCancelQuestion> = {}) => {
  const decision = decideLineCancel({ line, role: 'cashier', settings: usual, usesKds: true, ...more });
  const about = 'why' in decision ? decision.why : 'capability' in decision ? decision.capability : '';
  return `${decision.kind} ${about}`.trim();
};

test.each<[LineKitchenFacts, string, string]>([
  [{ kitchenState: 'cancelled' }, 'locked cancelled', 'locked cancelled'],
  [{ kitchenState: 'pending' }, 'reason', 'reason'],
  [{ kitchenState: 'preparing' }, 'locked kitchen', 'reason'],
  [{}, 'locked kitchen', 'reason'],
  [{ kitchenState: 'ready', noPrep: true }, 'reason', 'reason'],
  [{ kitchenState: 'served', noPrep: true }, 'locked kitchen', 'reason'],
])('where nothing was decided, %o is %s, or %s without the lock', (line, locked, unlocked) => {
  expect(decide(line)).toBe(locked);
  expect(decide(line, { unconfiguredKitchenLock: false })).toBe(unlocked);
  expect(decide(line, { usesKds: false, role: '' })).toBe(unlocked);
});

test.each<[CapMode, CapMode, string, string]>([
  ['self_pin', 'approval', 'self_pin sales.line.cancel', 'approval sales.line.cancel_prepared'],
  ['deny', 'approval', 'locked denied', 'locked denied'],
  ['approval', 'approval', 'approval sales.line.cancel', 'approval sales.line.cancel_prepared'],
  ['approval', 'allow', 'approval sales.line.cancel', 'approval sales.line.cancel'],
  ['allow', 'allow', 'reason', 'reason'],
])('cancel %s, prepared %s: %s before and %s after the kitchen began', (cancel, prepared, before, after) => {
  const settings = { cancel: forCashier(cancel), prepared: forCashier(prepared) };
  expect(decide({ kitchenState: 'pending' }, { settings })).toBe(before);
  expect(decide({ kitchenState: 'held', kitchenStarted: true }, { settings })).toBe(after);
  expect(decide({ kitchenState: 'ready' }, { settings })).toBe(after);
  expect(decide({ kitchenState: 'ready' }, { settings, usesKds: false })).toBe(before);
  expect(decide({ kitchenState: 'ready' }, { settings, isOwner: true })).toBe('reason');
  expect(decide({ kitchenState: 'ready' }, { settings, role: '' })).toBe('locked denied');
});

test('who could cancel the line alone may approve it', () => {
  const person = (role: RoleKey | 'warehouse', archivedAt: string | null = null) => ({
    id: role,
    displayName: role,
    role,
    archivedAt,
  });
  const staff = ['owner', 'admin', 'manager', 'cashier', 'warehouse', ''] as const;
  const approvers = (settings: LineCancelSettings, started: boolean) =>
    eligibleApprovers(
      [...staff.map((role) => person(role)), person('owner', '2026-01-01')],
      started ? 'sales.line.cancel_prepared' : 'sales.line.cancel',
      settings,
      { usesKds: true, started },
    ).map(({ userId }) => userId);
  expect(approvers(usual, true)).toEqual(['owner', 'manager']);
  const strict = { cancel: forCashier('self_pin'), prepared: forCashier('deny', 'approval') };
  expect(approvers(strict, false)).toEqual(['owner', 'manager', 'cashier']);
  expect(approvers(strict, true)).toEqual(['owner']);
  // The kitchen has begun since the question came up.
  expect(roleMayApprove('manager', 'sales.line.cancel', strict)).toBe(true);
  expect(roleMayApprove('manager', 'sales.line.cancel', strict, { usesKds: true, started: true })).toBe(
    false,
  );
});

import { IdOf, Time } from '@meradin/wire/fields';
import type { SecondStep } from '@meradin/wire/session/auth';
import { IdentifierKind } from '@meradin/wire/session/identifiers';
import type { OtpRequest } from '@meradin/wire/session/otp';
import Type from 'typebox';
import type { AttemptLimit } from '../core/attempts.ts';
import type { Call, OpenCall } from '../core/call.ts';
import { accounts } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { serverTable } from '../core/store/table.ts';
import { type AccountRow, receiversOf } from './accounts.ts';
import { type CodeOrder, minutesAfter, newKey } from './codes.ts';
import { type Contact, channelOf, masked } from './contacts.ts';

const MINUTES = 10;
const SWITCHES: AttemptLimit = { burst: 9, burstSeconds: 600, daily: 4, dailyCode: 'channel_switch_limited' };

/** Sign-ins whose password was right and that still want a code. */
const gates = serverTable(
  'sign_in_gates',
  Type.Object({
    /** The hash of the gate's token. */
    id: Type.String(),
    account_id: IdOf('accounts'),
    /** What the person signs in with, which the code counts for wherever it goes. */
    kind: IdentifierKind,
    value: Type.String(),
    expires_at: Time,
  }),
);

export function openGate(call: OpenCall, account: AccountRow, contact: Contact): SecondStep {
  const { store, hasher, now } = call;
  for (const old of store.server.list(gates)) if (old.expires_at <= now) store.server.remove(gates, old.id);
  const gate_token = newKey();
  store.server.insert(gates, {
    id: hasher.findable(gate_token),
    account_id: account.id,
    ...contact,
    expires_at: minutesAfter(now, MINUTES),
  });
  const receiver = receiversOf(account, call.sender)[0] ?? contact;
  return { gate_token, channel: channelOf(receiver), masked: masked(receiver) };
}

/** The code that a gate asks for, at the channel that the person wants. */
export function codeForGate(
  call: Call & OpenCall,
  { gate_token = '', channel, ...wishes }: OtpRequest,
): CodeOrder {
  const { store, hasher, now } = call;
  const gate = store.server.find(gates, hasher.findable(gate_token));
  if (!gate || gate.expires_at <= now) refuse(401, 'gate_expired');
  if (channel) call.countAttempt(`gate ${gate.id}`, SWITCHES);
  const receivers = receiversOf(store.server.get(accounts, gate.account_id), call.sender);
  const deliverTo = channel ? receivers.find((contact) => channelOf(contact) === channel) : receivers[0];
  return {
    purpose: 'second_step',
    contact: { kind: gate.kind, value: gate.value },
    deliverTo: deliverTo ?? refuse(422, 'channel_unavailable'),
    receivers,
    wishes,
  };
}

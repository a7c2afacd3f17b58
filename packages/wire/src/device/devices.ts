import Type, { type Static } from 'typebox';
import { Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** A till, a kitchen display or a customer display. */
export const DeviceKind = OneOf(['cashier', 'kds', 'cfd']);
export type DeviceKind = Static<typeof DeviceKind>;

export const Device = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  device_kind: DeviceKind,
  platform: Nullable(Type.String()),
  form_factor: Nullable(OneOf(['phone', 'tablet'])),
  paired_at: Time,
  last_seen_at: Nullable(Time),
});
export type Device = Static<typeof Device>;

export const DeviceQuery = Type.Object({ outlet_id: Type.Optional(IdOf('outlets')) });

export const ListedDevice = Type.Object({
  ...Device.properties,
  /** Of a till: who came in with a PIN last, which tells one tablet from the other. */
  last_user: Nullable(Type.String()),
  /** Of its program, and how many sales wait in its queue, as it last said; missing when it didn't. */
  app_version: Type.Optional(Type.String()),
  outbox_pending: Type.Optional(Type.Integer()),
  /** Who has signed in there, if nobody else ever did. */
  used_alone_by: Type.Optional(IdOf('users')),
  /** Most likely their own phone, and no till of the shop. */
  is_own_phone: Type.Optional(Type.Boolean()),
  /** Of a customer display that was paired before it could belong to one of several counters. */
  shows_all_tills: Type.Optional(Type.Boolean()),
});
export type ListedDevice = Static<typeof ListedDevice>;

export const DeviceList = Type.Object({ devices: Type.Array(ListedDevice) });
export type DeviceList = Static<typeof DeviceList>;

export const PairSelf = Type.Object({
  outlet_id: Type.Optional(IdOf('outlets')),
  /** Made once for each installation: the same one gives the same device. */
  install_id: Type.Optional(Type.String({ minLength: 1, maxLength: 100, names: null })),
  platform: Type.Optional(Type.String({ maxLength: 40 })),
  form_factor: Type.Optional(OneOf(['phone', 'tablet'])),
});
export type PairSelf = Static<typeof PairSelf>;

export const PairWithCode = Type.Object({
  pairing_code: Type.String(),
  print_capable: Type.Optional(Type.Boolean()),
});
export type PairWithCode = Static<typeof PairWithCode>;

export const PairedDevice = Type.Object({
  device_id: IdOf('devices'),
  outlet_id: IdOf('outlets'),
  tenant_id: IdOf('tenants'),
  /** The device's own bearer. */
  token: Type.String(),
  expires_at: Time,
  device_kind: DeviceKind,
  /** From which on the device counts its sales; not said by older servers. */
  last_processed_seq: Type.Optional(Type.Integer()),
});
export type PairedDevice = Static<typeof PairedDevice>;

export const NewPairingCode = Type.Object({
  outlet_id: IdOf('outlets'),
  device_kind: OneOf(['kds', 'cfd']),
  /** The till that asks for it. A customer display stands beside that one. */
  device_id: Type.Optional(IdOf('devices')),
});
export type NewPairingCode = Static<typeof NewPairingCode>;

export const PairingCode = Type.Object({ code: Type.String(), expires_at: Time });
export type PairingCode = Static<typeof PairingCode>;

/** What a device asks about itself, and about the outlet that it stands in. */
export const DeviceSelf = Type.Object({
  device_id: IdOf('devices'),
  outlet_id: IdOf('outlets'),
  outlet_name: Type.String(),
  device_kind: DeviceKind,
  uses_kds: Type.Boolean(),
  kitchen_print_mode: OneOf(['cashier', 'kitchen_device']),
  kitchen_ticket_order: OneOf(['category', 'entry']),
  kitchen_stations: Type.Array(Type.String()),
  /** Earlier names of stations, each with the one of today. */
  renamed_stations: Type.Optional(Type.Record(Type.String(), Type.String())),
  /** Another device of the kitchen prints the tickets of all stations just now. */
  is_printed_elsewhere: Type.Optional(Type.Boolean()),
  utc_offset_min: Type.Integer(),
  /** The number of the last sale that the server took from this device. */
  last_processed_seq: Type.Integer(),
});
export type DeviceSelf = Static<typeof DeviceSelf>;

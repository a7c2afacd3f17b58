import type { BillWrites } from '../../bills/writes';
import type { BookingWrites } from '../../booking/writes';
import type { CatalogWrites } from '../../catalog/writes';
import type { ClassWrites } from '../../classes/writes';
import type { CustomerWrites } from '../../customers/writes';
import type { DeviceWrites } from '../../device/writes';
import type { HrWrites } from '../../hr/writes';
import type { KitchenWrites } from '../../kitchen/writes';
import type { MembershipWrites } from '../../membership/writes';
import type { PaymentWrites } from '../../payment/writes';
import type { RentalWrites } from '../../rental/writes';
import type { ServiceWrites } from '../../service/writes';
import type { ShiftWrites } from '../../shift/writes';
import type { TableWrites } from '../../tables/writes';
import type { TeamWrites } from '../../team/writes';
import type { TitipanWrites } from '../../titipan/writes';
import type { TransactionWrites } from '../../transactions/writes';
import type { Written } from './kind';

/** What each kind adds to the fields that all have. */
export interface EntryFields
  extends BillWrites,
    BookingWrites,
    CatalogWrites,
    ClassWrites,
    CustomerWrites,
    DeviceWrites,
    HrWrites,
    KitchenWrites,
    MembershipWrites,
    PaymentWrites,
    RentalWrites,
    ServiceWrites,
    ShiftWrites,
    TableWrites,
    TeamWrites,
    TitipanWrites,
    TransactionWrites {}

export type OutboxEntryKind = keyof EntryFields;

/** One write that the server has not accepted yet. */
export type EntryOf<K extends OutboxEntryKind> = { [P in K]: Written<P, EntryFields[P]> }[K];
export type OutboxEntry = EntryOf<OutboxEntryKind>;

/** An entry as its writer hands it over: the outbox numbers it. */
export type NewOutboxEntry = {
  [K in OutboxEntryKind]: Omit<EntryOf<K>, 'queueSeq' | 'parkedAt'>;
}[OutboxEntryKind];

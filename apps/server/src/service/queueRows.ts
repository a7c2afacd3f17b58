import { Id } from '@meradin/wire/fields';
import { QueueEntry } from '@meradin/wire/service/serviceQueue';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

/**
 * Both fields are taken off before the rest becomes the columns, so whatever else is added to the
 * wire entry is stored too, unless it is taken out here.
 */
const { called_device_name: _name, served_by: _people, ...stored } = QueueEntry.properties;

export const queueEntries = table('service_queue', Type.Object(stored), {
  indexes: [
    ['outlet_id', 'business_date'],
    ['outlet_id', 'status'],
  ],
});
export type QueueRow = RowOf<typeof queueEntries>;

/** Of an outlet, by its id. */
export const queueSettings = table(
  'service_queue_settings',
  Type.Object({ id: Id, number_start: Type.Integer() }),
);

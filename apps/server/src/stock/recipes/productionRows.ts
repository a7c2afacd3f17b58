/*
 * Declares the table of production runs, with most columns borrowed from the wire types so that
 * requests, rows and answers keep the same shapes. A run counts as long as its undone_at is null.
 */
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { NewProductionRun, ProductionRun } from '@meradin/wire/stock/recipes';
import Type from 'typebox';
import { table } from '../../core/store/table.ts';

const { status, unit_cost_micros, total_micros } = ProductionRun.properties;
const { client_event_id: _event, ...about } = NewProductionRun.properties;

export const productionRuns = table(
  'production_runs',
  Type.Object({
    id: Id,
    ...about,
    status,
    unit_cost_micros,
    total_micros,
    user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    made_at: Time,
    undone_at: Nullable(Time),
  }),
  { indexes: [['outlet_id', 'made_at']] },
);

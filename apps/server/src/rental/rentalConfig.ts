/*
 * Serves the routes that read and change a business's rental configuration, the draft of its setup
 * and the switch for the rental feature. A batch or a finished setup first writes its floor tables
 * through putTable and then hands the operations to changeRentalConfig, because those may name
 * tables that came with the same request. Drafts are kept per outlet or for the business as a
 * whole, and a committed setup removes them. Loading the module also registers two followers that
 * run when an outlet changes.
 */
import { comparableTable } from '@meradin/domain/text/comparableTable';
import {
  RentalConfig,
  RentalConfigBatch,
  RentalFeature,
  RentalSetupCommit,
  RentalSetupDraftQuery,
  RentalSetupDraftSave,
  type RentalTable,
  SavedRentalConfig,
  SavedRentalSetupDraft,
} from '@meradin/wire/rental/rentalConfig';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { followOutlets, outlets } from '../outlet/outlets.ts';
import { floorTables, tablesOf } from '../tables/tables.ts';
import { changeRentalConfig } from './changeConfig.ts';
import { rentalFeatures, rentalSetupDrafts, rentalUnits } from './configRows.ts';
import { rentalConfigOf, rentalOutletOf } from './configStore.ts';
import { followHours } from './followHours.ts';
import { keepLastDays } from './prepaid/keepLastDays.ts';
import { owesTime } from './session.ts';

followOutlets(({ db }, before, after) =>
  keepLastDays(db, rentalOutletOf(db, before), rentalOutletOf(db, after)),
);
followOutlets(followHours);

const who = { can: 'rental.config.manage' } as const;
const tells = 'rental_config_changed';
const MOST_DRAFT_CHARACTERS = 200_000;

export const rentalConfigRoutes = resource('rental_config', (route) => {
  route.get(
    '/v1/rental/config',
    { who: { everybody: 'Every till prices the hours by it.' }, answer: RentalConfig },
    ({ db }) => rentalConfigOf(db),
  );

  route.post(
    '/v1/rental/config/batch',
    { who, tells, body: RentalConfigBatch, answer: SavedRentalConfig },
    (call) => {
      const { db, body, publish } = call;
      const { tables = [], ops } = body;
      for (const table of tables) putTable(db, { ...table, area: null });
      const config = changeRentalConfig(call, ops);
      if (tables.length > 0) publish(null, { kind: 'tables_changed' });
      return { config };
    },
  );

  route.post(
    '/v1/rental/setup/commit',
    { who, tells, body: RentalSetupCommit, answer: SavedRentalConfig },
    (call) => {
      const { db, tenantId, body, publish } = call;
      const outlet = db.get(outlets, body.outlet_id);
      addTables(db, body);
      switchFeature(db, tenantId, true);
      // A draft saved without an outlet lies under the business's id, so both are removed;
      // otherwise the finished setup would be offered again as a draft.
      for (const id of [outlet.id, tenantId]) db.remove(rentalSetupDrafts, id);
      const config = changeRentalConfig(call, body.ops);
      publish(outlet.id, { kind: 'tables_changed' });
      return { config };
    },
  );

  route.get(
    '/v1/rental/setup-draft',
    { who, query: RentalSetupDraftQuery, answer: SavedRentalSetupDraft },
    ({ db, tenantId, query }) => savedDraft(db, query.outlet_id ?? tenantId),
  );

  // It tells nobody: the configuration is still what it was.
  route.put(
    '/v1/rental/setup-draft',
    { who, query: RentalSetupDraftQuery, body: RentalSetupDraftSave, answer: SavedRentalSetupDraft },
    ({ db, tenantId, query, body: { draft, base_version } }) => {
      // The id comes from the outlet's row and not from the query, so an unknown outlet never gets
      // a draft.
      const id = query.outlet_id ? db.get(outlets, query.outlet_id).id : tenantId;
      if (JSON.stringify(draft).length > MOST_DRAFT_CHARACTERS) refuse(422, 'draft_too_large');
      const saved = savedDraft(db, id);
      // Another device went on meanwhile. The person decides which of the two holds.
      if (saved.version !== base_version) refuse(422, 'draft_outdated', saved);
      const next = { draft, version: saved.version + 1 };
      // Version 0 means that there is no row yet. Saves based on 0 and then 1 give versions 1 and
      // 2; another one based on 1 was refused above.
      if (saved.version === 0) db.insert(rentalSetupDrafts, { id, ...next });
      else db.update(rentalSetupDrafts, id, next);
      return next;
    },
  );

  route.patch('/v1/tenant/rental-feature', { who, tells, body: RentalFeature }, (call) => {
    const { db, tenantId, body } = call;
    // Only switching off is held back while time is owed; switching on needs no check.
    if (!body.rental_feature_enabled && owesTime(call)) refuse(422, 'rental_unit_still_playing');
    switchFeature(db, tenantId, body.rental_feature_enabled);
  });
});

function savedDraft(db: Db, id: string): SavedRentalSetupDraft {
  const { draft = null, version = 0 } = db.find(rentalSetupDrafts, id) ?? {};
  return { draft, version };
}

export function switchFeature(db: Db, tenantId: string, enabled: boolean): void {
  db.put(rentalFeatures, { id: tenantId, enabled });
}

/** The units of a setup, as tables of the floor. */
export function addTables(
  db: Db,
  { outlet_id, area, tables }: Pick<RentalSetupCommit, 'outlet_id' | 'area' | 'tables'>,
): void {
  // An empty area is stored as null.
  for (const table of tables) putTable(db, { ...table, outlet_id, area: area || null });
}

function putTable(db: Db, { area, ...table }: RentalTable & { area: string | null }): void {
  const { id, outlet_id } = table;
  const code = table.code.trim();
  db.get(outlets, outlet_id);
  // The table's own id is left out, so saving it again under its name is no conflict. Tables are
  // written one by one, so two equal names in one request are caught as well: the second meets the
  // first.
  const isTaken = tablesOf(db, outlet_id).some(
    (other) => other.id !== id && comparableTable(other.code) === comparableTable(code),
  );
  if (isTaken) refuse(422, 'code_conflict', { detail: { code } });
  const known = db.find(floorTables, id);
  // The café's own tables have a right of their own.
  if (known && !db.find(rentalUnits, id)) {
    refuse(422, 'rental_config_invalid', { reason: 'unknown_reference', detail: { code } });
  }
  // A known table only gets its new name; its outlet and area stay as they are, whatever the
  // request says.
  if (known) db.update(floorTables, id, { code });
  else db.insert(floorTables, { id, outlet_id, code, area, cleaning_status: 'clean' });
}

import type { RentalConfig } from '@meradin/domain/rental/config';
import type { RentalSession } from '../../../api/rental/rentalBoard';
import type { UnitController } from '../useUnitController';

/** What every page of a unit works with. */
export interface UnitPageProps {
  outletId: string;
  tableId: string;
  code: string;
  codeOf: (tableId: string) => string;
  config: RentalConfig;
  session: RentalSession;
  actions: UnitController;
}

/** Whom a page of an open table is about. */
export interface PickedPlayer {
  id: string;
  label: string;
}

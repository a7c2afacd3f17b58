import type { RentalConfig } from '@meradin/domain/rental/config';
import { useGuestChange } from '../../booking/useGuestChange';
import { useGuestDesk } from '../../booking/useGuestDesk';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { UnitPart } from '../booking/UnitPart';
import { isLive } from '../session/reading';
import { useRentalView } from '../session/useRentalBoard';
import { seatAtUnit, waitForUnit } from '../unit/seatAtUnit';

/** Who has reserved or waits: at a unit they don't sit down, but begin to play. */
export function useHallDesk(about: {
  outletId: string;
  config: RentalConfig;
  now: number;
  tables: readonly BoardTable[];
  /** By unit; a café's table has none. */
  categoryOf: ReadonlyMap<string, string>;
  isShort: boolean;
  onUnit: (tableId: string) => void;
}) {
  const { outletId, config, categoryOf } = about;
  const t = useT();
  const toast = useToast();
  const once = useGuestChange();
  const { byTable } = useRentalView(outletId);
  return useGuestDesk({
    outletId,
    now: about.now,
    places: about.tables,
    // A unit can be replaced by one at the same price.
    kindOf: (tableId) => config.units.find(({ table_id }) => table_id === tableId)?.kelas_id ?? '',
    // Their time begins where the unit says what it costs.
    seatInstead: (guest, { table: { id: tableId, code }, status }) => {
      const categoryId = categoryOf.get(tableId);
      if (categoryId === undefined || status === 'rusak') return false;
      if (byTable.get(tableId)?.some(isLive)) {
        // Only whoever has booked the unit can wait for it.
        if (guest.kind !== 'reservation' || guest.reservation.table_id !== tableId) return false;
        const { id, contact_name: name } = guest.reservation;
        void once(async () => {
          await waitForUnit(outletId, tableId, id);
          toast.show(t('rental.booking.waitingTpl', { name, code }), { tone: 'success' });
        });
        return true;
      }
      void once(() => seatAtUnit(guest, { outletId, tableId, categoryId }).then(() => about.onUnit(tableId)));
      return true;
    },
    UnitPart,
    isShort: about.isShort,
  });
}

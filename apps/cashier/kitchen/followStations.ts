/*
 * Moves each printer pairing of this till whose station has a new name in the outlet's data over
 * to that name, so that the station's tickets keep finding their printer.
 */
import { renamedStation } from '@meradin/domain/kitchen/station';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { applyStationChanges, getAllStationPairings, getPrinterForStation } from '../printer/registry';

/** Somebody has renamed a station at another till: its printer here stays its printer. */
export function followRenamedStations(): void {
  const { kitchen_stations: known = [], renamed_stations: renamed } = getTillOutlet() ?? {};
  for (const [station, device] of Object.entries(getAllStationPairings())) {
    const name = renamedStation(station, { known, renamed });
    if (!name) continue;
    // A printer already paired with the new name wins over the one carried along.
    const next = getPrinterForStation(name) ?? device;
    applyStationChanges([
      { station, device: null },
      { station: name, device: next },
    ]);
  }
}

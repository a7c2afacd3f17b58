import { useTillPairing } from '../api/outlet/useTillOutlet';
import { rentsAt } from '../rental/alarm/bell';
import { RentalBoardView } from '../rental/board/RentalBoardView';
import { SetupBanner } from '../rental/setup/SetupBanner';
import { useRentalConfig } from '../rental/useRentalConfig';
import { GuestTables } from './GuestTables';
import './placeActions';
import { useBillRoads } from './useBillRoads';

/** Where guests sit or play: the tables, and with them whatever the outlet rents by the hour. */
export function PlacesView() {
  const outletId = useTillPairing()?.outletId;
  const { config } = useRentalConfig();
  const roads = useBillRoads();
  if (!outletId) return null;
  if (!config || !rentsAt(config, outletId)) {
    return <GuestTables outletId={outletId} above={<SetupBanner outletId={outletId} />} />;
  }
  return <RentalBoardView outletId={outletId} config={config} roads={roads} />;
}

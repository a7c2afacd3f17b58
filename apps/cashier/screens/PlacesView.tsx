import { useTillPairing } from '../api/outlet/useTillOutlet';
import { rentsAt } from '../rental/alarm/bell';
import { RentalBoardView } from '../rental/board/RentalBoardView';
import { useRentalConfig } from '../rental/useRentalConfig';
import { TablesView } from '../tables/board/TablesView';
import './placeActions';
import { useBillRoads } from './useBillRoads';

/** Where guests sit or play: the tables, and with them whatever the outlet rents by the hour. */
export function PlacesView() {
  const outletId = useTillPairing()?.outletId;
  const { config } = useRentalConfig();
  const roads = useBillRoads();
  if (!outletId || !config || !rentsAt(config, outletId)) return <TablesView />;
  return <RentalBoardView outletId={outletId} config={config} roads={roads} />;
}

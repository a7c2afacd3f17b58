import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { resumeTab } from '../bills/resumeTab';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { RentalBoardView } from '../rental/board/RentalBoardView';
import type { BillRoads } from '../rental/unit/useUnitActions';
import { useRentalConfig } from '../rental/useRentalConfig';
import { openView } from '../shell/currentView';
import { TablesView } from '../tables/board/TablesView';
import { useTillActions } from '../till/order/actions';
import './placeActions';

/** Where guests sit or play: the tables, and with them whatever the outlet rents by the hour. */
export function PlacesView() {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId;
  const { config } = useRentalConfig();
  const { pay } = useTillActions();
  const roads = useMemo((): BillRoads => {
    const order = (bill: ActiveTab) => {
      if (resumeTab(bill)) toast.show(t('till.putAside'));
      openView('kasir');
    };
    return {
      order,
      pay: (bill) => {
        order(bill);
        pay();
      },
    };
  }, [t, toast, pay]);
  const rents = config?.feature_enabled && config.units.some((unit) => unit.outlet_id === outletId);
  if (!outletId || !config || !rents) return <TablesView />;
  return <RentalBoardView outletId={outletId} config={config} roads={roads} />;
}

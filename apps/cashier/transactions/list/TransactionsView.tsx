/*
 * Shows the sales of the paired outlet and, beside them or on a page of its own where there is one
 * pane, the sale that is open. The state held here is just the id of the chosen sale; useOpenSale
 * gets it with the lists from useSales and gives back the order. A press in the list sets the id;
 * closing the page, going to the returns or a search that doesn't fit the open sale clears it.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { NothingChosen } from '../../kit/notice/NothingChosen';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { Tray } from '../../kit/Tray';
import { TxDetail } from '../detail/TxDetail';
import { SalesList } from './SalesList';
import { TxPage } from './TxPage';
import { isFound } from './txFilters';
import { UnsentSale } from './UnsentSale';
import { isUnsentSale } from './unsentSales';
import { useOpenSale } from './useOpenSale';
import { useSales } from './useSales';

/** What was sold, the latest first, and beside it the sale that somebody asks about. */
export function TransactionsView() {
  const outletId = useTillPairing()?.outletId;
  // The key mounts everything anew when the outlet changes, so no chosen id of one outlet lives on
  // in another.
  return outletId && <OutletSales key={outletId} outletId={outletId} />;
}

function OutletSales({ outletId }: { outletId: string }) {
  const t = useT();
  const lang = useCurrentLang();
  const hasOnePane = useHasOnePane();
  const paneWidth = detailPaneWidthFor(useWindowDimensions().width);
  const sales = useSales(outletId);
  const [chosenId, choose] = useState<string | null>(null);
  const close = useCallback(() => choose(null), []);
  const { onlyAsked } = sales;
  // Runs when onlyAsked changes, not on each render: a sale that was closed by hand stays closed
  // while the same id is still asked for.
  useEffect(() => {
    if (onlyAsked) choose(onlyAsked);
  }, [onlyAsked]);
  const { order, readAgain } = useOpenSale(outletId, chosenId, [...sales.sales, ...sales.older.orders]);
  const lookFor = (text: string) => {
    sales.setQuery(text);
    // It is the last customer's. What was just paid stays open: nobody has typed anything else.
    if (order && text.trim() && !isFound(order, text, lang)) close();
  };
  // A change made in the detail touches both copies, the row in the list and the open sale, so
  // both are fetched up.
  const onChanged = () => {
    sales.catchUp();
    readAgain();
  };
  const detail =
    order &&
    (isUnsentSale(order) ? <UnsentSale order={order} /> : <TxDetail order={order} onChanged={onChanged} />);
  // Without sales the pane goes too, but not while loading or updating, nor after a search without
  // hits: there it keeps its width, so the list doesn't jump.
  const isEmpty =
    sales.state.kind === 'data' && !sales.state.updating && sales.sales.length === 0 && sales.query === '';
  return (
    <View style={styles.work}>
      <Tray>
        <SalesList
          outletId={outletId}
          sales={{ ...sales, setQuery: lookFor }}
          openId={order?.id ?? null}
          onOpen={choose}
          onReturns={() => {
            // Beside them it would look like one of them, with its "Refund".
            close();
            sales.showReturns();
          }}
        />
      </Tray>
      {hasOnePane ? (
        <TxPage order={order} onClose={close}>
          {detail}
        </TxPage>
      ) : (
        (detail || !isEmpty) && (
          <View style={[styles.pane, { width: paneWidth }]}>
            {detail ?? (sales.sales.length > 0 && <NothingChosen icon={I.Receipt} text={t('tx.pick')} />)}
          </View>
        )
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  pane: { flexShrink: 0, minHeight: 0 },
});

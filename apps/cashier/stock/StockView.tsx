import { useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { catalogLists } from '../catalog/catalogStore';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { padKeyRowHeight } from '../kit/pad/padLeftKey';
import { orderPaneWidthFor } from '../kit/phone/gridLayout';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Sheet } from '../kit/sheet/Sheet';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { useStock } from '../till/menu/useStock';
import { SaveStockButton } from './SaveStockButton';
import { StockIdle } from './StockIdle';
import { StockList } from './StockList';
import { StockPad } from './StockPad';
import { readyEntries, stockDraft } from './stockDraft';
import { peekStockEntryRequest, subscribeStockEntry, takeStockEntryRequest } from './stockEntryRequest';
import { findByCode, type StockRow, type StockSize, sortedByName, stockRows } from './stockRows';

interface Chosen {
  itemId: string;
  variantId: string;
}

/** How many there are of everything that is counted, what to buy, and a pad to set it right. */
export function StockView() {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const rows = useStockRows();
  const [chosen, setChosen] = useState<Chosen | null>(null);
  const [returns, setReturns] = useState(false);
  const [shown, setShown] = useState<readonly StockRow[]>([]);

  useEffect(() => {
    const takeUp = () => {
      const wanted = peekStockEntryRequest() && takeStockEntryRequest();
      if (!wanted) return;
      setReturns(wanted.returnToSell);
      setChosen({ itemId: wanted.itemId, variantId: wanted.variantId ?? '' });
    };
    takeUp();
    return subscribeStockEntry(takeUp);
  }, []);

  const choose = useCallback(
    (row: StockRow, size: StockSize | undefined) =>
      setChosen({ itemId: row.itemId, variantId: (size ?? row.sizes[0]!).variantId }),
    [],
  );
  const close = () => setChosen(null);
  const row = chosen && rows.find(({ itemId }) => itemId === chosen.itemId);
  const size = row && (row.sizes.find(({ variantId }) => variantId === chosen.variantId) ?? row.sizes[0]);

  const scan = (code: string) => {
    const found = findByCode(rows, code);
    if (found) choose(found.row, found.size);
    else toast.show(t('stock.scan.unknownTpl', { code }), { tone: 'warn' });
  };

  /** The next size, else the first one of the next row. */
  const next = () => {
    const sizes = shown.flatMap((each) => each.sizes.map((one) => ({ row: each, size: one })));
    const at = sizes.findIndex((each) => each.size.variantId === size?.variantId);
    const following = sizes[at + 1];
    if (following) choose(following.row, following.size);
    else close();
  };
  const pad = row && size && (
    <StockPad
      key={size.variantId}
      row={row}
      size={size}
      onClose={close}
      onNext={next}
      onScan={scan}
      onSaved={() => {
        close();
        if (returns) openView('kasir');
        setReturns(false);
      }}
      keyHeight={isPhone ? padKeyRowHeight(0) - 8 : undefined}
    />
  );
  return (
    <View style={styles.work}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <StockList rows={rows} chosenId={size?.variantId} onChoose={choose} onShown={setShown} />
        {isPhone && <FloatingSave />}
      </View>
      {isPhone ? (
        <Sheet open={pad !== null && pad !== undefined} onClose={close} label={row?.name ?? ''}>
          {pad}
        </Sheet>
      ) : (
        <View style={{ width: orderPaneWidthFor(width) }}>
          {pad || <StockIdle rows={rows} onPick={(picked) => choose(picked, undefined)} />}
        </View>
      )}
    </View>
  );
}

function useStockRows(): StockRow[] {
  // Keeps the lists fresh.
  const { items } = useCatalog();
  const lists = useStore(catalogLists);
  const locale = langToLocale(useCurrentLang());
  const stock = useStock();
  const byName = useMemo(() => sortedByName(lists?.items ?? items, locale), [lists, items, locale]);
  return useMemo(() => stockRows(byName, stock, locale), [byName, stock, locale]);
}

/** Stands where the order of the till does, as soon as something is typed. */
function FloatingSave() {
  const count = readyEntries(useStore(stockDraft)).length;
  return count > 0 ? <SaveStockButton style={styles.float} /> : null;
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  tray: { flex: 1, minWidth: 0, borderTopLeftRadius: 22, borderTopRightRadius: 22, overflow: 'hidden' },
  float: {
    position: 'absolute',
    left: 12,
    right: 12,
    bottom: 8,
    boxShadow: '0px 10px 28px rgba(29,78,216,0.34)',
  },
});

/*
 * Fetches the single losses behind one row of the stock report and draws a line for each in a
 * pane. LossesPane takes the row and the period from its parent, asks for the losses of that
 * variant at the outlet the reports are set to, and leaves loading, retry and stale data to
 * LoadFrame. LossLine then puts each loss into words: reason, note, time, outlet, people and a
 * signed quantity.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { StockLoss, StockLosses, StockMovementRow } from '@meradin/wire/reports/stockMovement';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { fetchStockLosses } from '../../api/reports/stockMovement';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { outletDayTime } from '../../kit/format/days';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useReport } from '../../reports/load/useReport';
import { useReportOutlet } from '../../reports/sales/OutletChoice';
import { useShownClock } from '../../reports/sales/shownOutlet';
import { isWasteReason } from '../stockDraft';
import { stockText } from '../stockTexts';

const isEmpty = ({ losses }: StockLosses) => losses.length === 0;

/** What makes up the loss of some goods: when it was, who did it, who agreed, and what they noted. */
export function LossesPane(props: {
  row: StockMovementRow;
  period: { from: string; to: string };
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { row, period, onClose } = props;
  // The same params go to the hook and to the fetch, so the two cannot differ. An undefined
  // outletId is what LossLine takes to mean all outlets.
  const params = {
    from: period.from,
    to: period.to,
    outletId: useReportOutlet(),
    variantId: row.item_variant_id,
  };
  const { data, savedAt, state, refresh } = useReport({
    id: 'stockMovement',
    params,
    fetch: () => fetchStockLosses(params),
    isEmpty,
  });
  return (
    <>
      <SheetHeader
        title={sizedName(row.item_name, row.variant_name, locale)}
        subtitle={t('stockMovement.lost')}
        onClose={onClose}
        margin={16}
      />
      <ScrollView contentContainerStyle={styles.content}>
        <LoadFrame
          testID="stock-losses"
          state={state}
          savedAt={savedAt}
          onRetry={refresh}
          skeleton={<SkeletonRows rows={3} height={56} />}
        >
          {data?.losses.map((loss) => (
            <LossLine key={loss.id} loss={loss} unit={row.unit} />
          ))}
        </LoadFrame>
      </ScrollView>
    </>
  );
}

function LossLine({ loss, unit }: { loss: StockLoss; unit: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { utcOffsetMin } = useShownClock();
  // Of one outlet, the report says so itself.
  const outlets = useOutlets();
  // The outlet is named only when none is chosen and there is more than one to tell apart.
  // Otherwise `where` is false, or undefined for an id that is not in the list, and the join below
  // drops it.
  const isOfAll = useReportOutlet() === undefined && outlets.length > 1;
  const where = isOfAll && outlets.find(({ id }) => id === loss.outlet_id)?.name;
  const { reason = '', by, approved_by: approver, note } = loss;
  // Made a number so that its sign can be read: -1 is shown as a minus and then the size, 1 pcs.
  const quantity = Number(loss.qty);
  // A loss that came of a dish is called so whatever its kind. A known waste reason is translated,
  // other text stands as it was written, and an empty one is filtered out with its dot.
  const why = [
    t(loss.of_dish ? 'stockMovement.ofDish' : `stockMovement.kind.${loss.kind}`),
    isWasteReason(reason) ? t(`stock.reason.${reason}`) : reason,
  ];
  // Two names need the template. With one of them missing the other stands alone, and with neither
  // the line says that nobody is known.
  const who = by && approver ? t('till.approvedTpl', { name: by, approver }) : (by ?? approver);
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.texts}>
        <Text style={styles.why}>{why.filter(Boolean).join(' · ')}</Text>
        {note && <Text style={styles.note}>{note}</Text>}
        <MutedText style={styles.who}>
          {[outletDayTime(loss.at, utcOffsetMin, locale), where, who ?? t('stockMovement.nobody')]
            .filter(Boolean)
            .join(' · ')}
        </MutedText>
      </View>
      <Text style={styles.figure}>
        {`${quantity < 0 ? '−' : '+'}${stockText(t, Math.abs(quantity), unit)}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  row: { flexDirection: 'row', gap: 12, minHeight: 56, paddingVertical: 10, borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  why: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 14, lineHeight: 20 },
  who: { fontSize: 13, lineHeight: 17, fontVariant: ['tabular-nums'] },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

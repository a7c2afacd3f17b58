/*
 * Lays out the first step of a refund: the lines, the reason and the sums, with the main button in
 * the footer. The refund object holds all choices and decides what the button does; this step
 * turns its state into a load error, a skeleton or the form. Below a certain window width the
 * parts stand under each other, above it in two columns.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { SkeletonList } from '../../kit/load/Skeleton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { LoadError } from '../../kit/settings/LoadError';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../../shift/NoteRow';
import { RefundLines } from './RefundLines';
import { RefundReasons } from './RefundReasons';
import { RefundSums } from './RefundSums';
import { refundLegsCta } from './refundLegs';
import type { Refund } from './useRefund';

/**
 * Window width from which there are two columns. The sheet is then 860 wide, with 360 for the
 * reasons and sums and the rest for the lines; below it, the sheet is 520 wide.
 */
const COLUMNS_FROM = 900;

/**
 * While an earlier attempt has no answer, the form is dimmed and takes no touches, so what is sent
 * again is what was sent before. The button is in the footer, outside the locked part, and still
 * works. During sending the sheet gets no onClose.
 */
export function RefundPickStep(props: { order: RecentOrder; refund: Refund; onClose: () => void }) {
  const t = useT();
  const { order, refund, onClose } = props;
  const inColumns = useWindowDimensions().width >= COLUMNS_FROM;
  // Label and amount come from how the money goes back. An unanswered attempt replaces the label,
  // and a refund of 0 shows no amount.
  const cta = refundLegsCta(refund.way);
  // A failure is checked first, so it replaces the form even if the lines are known. The skeleton
  // has a row for each line of the order, but at most five.
  return (
    <ModalSheet
      onClose={refund.busy ? undefined : onClose}
      title={t('tx.detail.refund')}
      subtitle={`#${order.order_number} · ${formatIDR(order.grand_total)}`}
      width={inColumns ? 860 : 520}
      maxHeightPct={0.94}
      footer={
        <View style={[styles.end, inColumns ? styles.side : styles.fill]}>
          <Notice refund={refund} />
          <PrimaryCta
            label={refund.isPending ? t('refundLineSheet.sendAgain') : t(cta.key)}
            amount={refund.amount > 0 ? cta.amount : undefined}
            tone="danger"
            busy={refund.busy}
            disabled={!refund.isKnown}
            inactive={!refund.isReady}
            onPress={refund.handlePrimary}
          />
        </View>
      }
    >
      {refund.failure ? (
        <LoadError message={translateApiError(refund.failure, t)} onRetry={refund.reload} />
      ) : refund.isKnown ? (
        <View style={[styles.parts, inColumns && styles.columns, refund.isPending && styles.locked]}>
          <View style={inColumns && styles.lines}>
            <RefundLines order={order} refund={refund} />
          </View>
          <View style={[styles.about, inColumns && styles.side]}>
            <RefundReasons order={order} refund={refund} />
            <View style={[styles.about, styles.sums]}>
              <RefundSums refund={refund} />
            </View>
          </View>
        </View>
      ) : (
        <SkeletonList rows={Math.min(order.lines.length, 5)} rowHeight={60} />
      )}
    </ModalSheet>
  );
}

/** Beside the button that it answers, wherever the lines are scrolled to. */
function Notice({ refund }: { refund: Refund }) {
  // An unanswered attempt goes before an error, so there is at most one notice above the button.
  const t = useT();
  const theme = useThemeOnly();
  if (refund.isPending) {
    return <NoteRow alert tone={theme.tonesGold} icon={I.AlertTri} text={t('refundLineSheet.unanswered')} />;
  }
  // Without an error this returns the empty value itself, and React draws nothing.
  return refund.error && <NoteRow alert tone={theme.tonesRose} icon={I.AlertTri} text={refund.error} />;
}

const styles = StyleSheet.create({
  parts: { gap: 24, paddingVertical: 4 },
  locked: { opacity: 0.6, pointerEvents: 'none' },
  columns: { flexDirection: 'row', gap: 32 },
  lines: { flex: 1, minWidth: 0 },
  about: { gap: 24 },
  // Their room is there from the start, or the next line would come up under the finger.
  sums: { minHeight: 120 },
  end: { gap: 12 },
  side: { width: 360 },
  fill: { flex: 1 },
});

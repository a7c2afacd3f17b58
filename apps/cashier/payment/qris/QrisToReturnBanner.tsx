/*
 * Tells the till of money that came by code and has to go back: a notice with the total, and
 * behind it a sheet with a row for each payment. The hook asks for the rows at the start, on two
 * signals and every three minutes. A row goes from the list once giving it back has been noted,
 * and with the last one the notice and the sheet go too.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import {
  listQrisToReturn,
  noteQrisGivenBack,
  onQrisToReturn,
  type QrisToReturn,
} from '../../api/payment/qrisToReturn';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { clockAt, onOutletWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { GoldNotice } from '../../kit/notice/GoldNotice';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { allOf } from '../../platform/allOf';
import { useGuarded } from '../../session/approval/useGuarded';

/** For what no signal has told. */
const LOOK_EVERY_MS = 3 * 60_000;
/**
 * Gives the state its type, which a bare empty array would not.
 */
const none: readonly QrisToReturn[] = [];

function useQrisToReturn() {
  const outletId = useTillPairing()?.outletId;
  const [rows, setRows] = useState(none);
  useEffect(() => {
    // An answer may come after the banner is gone or the outlet has changed; it is dropped then,
    // or it would put the old outlet's rows over the new ones.
    let isShown = true;
    const look = () => {
      if (!outletId) return;
      // Without an answer the last one stands.
      listQrisToReturn(outletId).then(
        (found) => isShown && setRows(found),
        () => {},
      );
    };
    look();
    // The signals carry no rows into the state, they only make it look again. `allOf` joins both
    // endings into the one call at cleanup.
    const ends = [onQrisToReturn(look), onCatalogStreamSignal('qris_to_return_changed', look)];
    const timer = setInterval(look, LOOK_EVERY_MS);
    return () => {
      isShown = false;
      clearInterval(timer);
      allOf(ends)();
    };
  }, [outletId]);
  // The row goes only after the note was taken. If that fails, the error passes on to the button's
  // `attempt` and the row stays. Filtering what is there by then keeps rows that came in while
  // waiting.
  const markDone = async (row: QrisToReturn, approval?: string) => {
    await noteQrisGivenBack(row, approval);
    setRows((now) => now.filter((each) => each !== row));
  };
  return { rows, markDone };
}

/** Money that came by code after its bill was over. Whoever is at the till has to know when its guest asks. */
export function QrisToReturnBanner({ inset }: { inset?: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { rows, markDone } = useQrisToReturn();
  const [isOpen, setOpen] = useState(false);
  // The next money that comes must not open the list in the middle of a sale.
  if (rows.length === 0 && isOpen) setOpen(false);
  // Below all the hooks, which have to run in the same order on each render.
  if (rows.length === 0) return null;
  // `toLocaleDateString` goes by the device's time zone, so the time is first moved to the
  // outlet's.
  const dayOf = (at: string) =>
    onOutletWall(new Date(at)).toLocaleDateString(locale, { day: 'numeric', month: 'short' });
  // Rows of 20.000 and 35.000 show as 55.000 in the notice.
  return (
    <>
      <GoldNotice
        testID="qris-to-return"
        icon={I.Qr}
        label={t('qrisToReturn.bannerTpl', { amount: fmtIDR(addAmounts(rows.map(({ amount }) => amount))) })}
        inset={inset}
        onPress={() => setOpen(true)}
      />
      <ModalSheet open={isOpen} title={t('qrisToReturn.title')} onClose={() => setOpen(false)}>
        <SubText style={styles.how}>{t('qrisToReturn.how')}</SubText>
        {rows.map((row) => (
          <View key={row.order_id} style={[styles.row, { borderColor: theme.rowRule }]}>
            <View style={styles.about}>
              <Text style={styles.order}>{t('qrisToReturn.orderTpl', { number: row.order_number })}</Text>
              <MutedText style={styles.when}>
                {`${dayOf(row.charged_at)} · ${clockAt(new Date(row.charged_at), locale)}`}
              </MutedText>
            </View>
            <Rupiah amount={row.amount} style={styles.amount} />
            <DoneButton row={row} onPress={(approval) => markDone(row, approval)} />
          </View>
        ))}
      </ModalSheet>
    </>
  );
}

/**
 * A component of its own because each row needs its own hooks: one row being busy leaves the other
 * buttons usable, and the number of rows may change between renders.
 */
function DoneButton(props: { row: QrisToReturn; onPress: (approval?: string) => Promise<void> }) {
  const t = useT();
  const { row, onPress } = props;
  const { busy, attempt } = useAttempt({ inToast: true });
  const giving = useGuarded('sale.refund', {
    subtitle: `${t('qrisToReturn.orderTpl', { number: row.order_number })} · ${fmtIDR(row.amount)}`,
    requireOnline: true,
  });
  // Whoever isn't offered the refund still sees the row, but has no button for it.
  if (!giving.isOffered) return null;
  // Approval comes first, and `attempt` starts only inside it. The token goes by `onPress` to
  // `markDone` and is undefined where there was no approval to pass on.
  const press = () => giving.run((approval) => attempt(() => onPress(approval?.token)));
  return (
    <GhostButton disabled={busy} onPress={() => void press()}>
      {t('qrisToReturn.done')}
    </GhostButton>
  );
}

const styles = StyleSheet.create({
  how: { marginBottom: 8, fontSize: 15, lineHeight: 21 },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1 },
  about: { flex: 1, minWidth: 0 },
  order: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  when: { fontSize: 13, lineHeight: 18 },
  amount: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
});

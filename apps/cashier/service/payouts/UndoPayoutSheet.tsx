/*
 * Asks once more before a payout is undone, showing the name and the sum of commission and tips.
 * Pressing the button sends the undo, waits for the balances and then closes the sheet. If the
 * undo is rejected, the steps after it are skipped, so the sheet stays open for another try.
 */
import type { StaffPayout } from '@meradin/wire/service/staffPayouts';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { undoPayout } from '../../api/service/staffPayouts';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Payouts } from './usePayouts';

/** The wrong person was pressed, or another amount typed: it counts for nobody, and the right one is paid anew. */
export function UndoPayoutSheet(props: {
  payout: StaffPayout;
  name: string;
  payouts: Payouts;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { payout, name, payouts, onClose } = props;
  // A drawer that was counted gets nothing back.
  const isInDrawer = payout.source === 'drawer' && !payout.is_counted;
  // State keeps one instance while the sheet is open, so a second try for the same payout goes
  // through the same one.
  const [once] = useState(createOnce);
  const { busy, problem, attempt } = useAttempt();
  const undo = () =>
    attempt(async () => {
      await once(payout.id, (id) => undoPayout(payout.id, { client_event_id: id }, payouts.approval));
      // In usePayouts a failed read ends up in status and is not thrown, so the sheet closes after
      // a successful undo even if the new balances could not be read.
      await payouts.reload();
      onClose();
    });
  return (
    <ButtonSheet
      width={440}
      title={t('payouts.undoTitle')}
      subtitle={`${name} · ${fmtIDR(payout.commission_minor + payout.tips_minor)}`}
      busy={busy}
      onClose={onClose}
      tone="danger"
      label={t('payouts.undo')}
      onPress={undo}
    >
      <SubText style={styles.about}>
        {t(isInDrawer ? 'payouts.undoFromDrawer' : 'payouts.undoOutside')}
      </SubText>
      {problem && <Text style={[styles.about, { color: theme.tonesRose.fg }]}>{problem}</Text>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  about: { fontSize: 15, lineHeight: 21 },
});

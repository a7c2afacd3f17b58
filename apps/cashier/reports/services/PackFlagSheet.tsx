/*
 * Shows one flagged use of a package in a modal and lets whoever is allowed to mark it as looked
 * into. The parent owns the flag: it opens the sheet by passing one in and closes it by passing
 * null. Marking goes first through the approval of useGuarded and then through useAttempt, which
 * sends the request; the parent hears of it only after the request has succeeded.
 */
import type { PackFlag } from '@meradin/wire/reports/sessionReports';
import { StyleSheet, View } from 'react-native';
import { markPaketFlagReviewed } from '../../api/reports/sessionReports';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useGuarded } from '../../session/approval/useGuarded';
import type { SaleRef } from '../frame/BehindRow';

interface Props {
  flag: PackFlag | null;
  onClose: () => void;
  onReviewed: () => void;
  onSeeSale: (sale: SaleRef) => void;
}

/** A use of a package against its rules: what was wrong, the bill behind it, and that somebody has looked into it. */
export function PackFlagSheet({ flag, onClose, onReviewed, onSeeSale }: Props) {
  const t = useT();
  const { busy, attempt } = useAttempt({ inToast: true });
  // Parts that are null or empty drop out together with their dot: a flag without a customer reads
  // as package · order number. The question marks are needed because this runs before the check
  // for null.
  const about = [flag?.package_name, flag?.customer_name, flag?.order_number].filter(Boolean).join(' · ');
  const review = useGuarded('paket.lot.adjust', {
    title: t('reports.paket.review'),
    subtitle: about,
    requireOnline: true,
  });
  // Has to stay below the hooks, since React needs the same ones called in the same order whether
  // or not a flag is open.
  if (!flag) return null;
  const title = t(`reports.paket.flag.${flag.flag}`);
  const { order_id, order_opened_at, outlet_id } = flag;
  const mark = () =>
    review.run((approval) =>
      attempt(async () => {
        // Without an approval, or with one that has no token, the call is given undefined.
        await markPaketFlagReviewed(flag.id, approval?.token || undefined);
        // Reached only when the request went through. If it throws, neither call is made, so the
        // sheet stays open and the mark can be tried again.
        onReviewed();
        onClose();
      }),
    );
  // While busy, the modal is given no close handler.
  return (
    <ModalSheet title={title} subtitle={about} width={560} onClose={busy ? undefined : onClose}>
      <View style={styles.buttons}>
        {order_id && order_opened_at && (
          <GhostButton
            onPress={() => onSeeSale({ id: order_id, outlet_id, opened_at: order_opened_at })}
            style={styles.button}
          >
            {t('cancelledLines.seeBill')}
          </GhostButton>
        )}
        {!flag.reviewed_at && review.isOffered && (
          <PrimaryCta
            label={t('reports.paket.review')}
            busy={busy}
            onPress={() => void mark()}
            style={styles.button}
          />
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingVertical: 16 },
  button: { flexGrow: 1, flexShrink: 0, flexBasis: 200, minHeight: 52 },
});

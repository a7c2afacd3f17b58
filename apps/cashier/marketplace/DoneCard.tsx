/*
 * Draws an order that has ended: its status as a pill, a line about restocking when it was
 * cancelled, and a button for a return that is still to be recorded. The button opens the return
 * draft, and ReturnSheet stands beside the lists to take it from there.
 */
import type { MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { Pill } from '../kit/settings/Pill';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { OrderCard } from './OrderCard';
import { openReturn } from './returns/returnDraft';

/**
 * Cancelled has no tone on purpose of the lookup: undefined leaves the pill with its default look.
 */
const TONES = { completed: 'success', returned: 'gold', cancelled: undefined } as const;

/** An order that has come to its end, or came back. */
export function DoneCard({ order, outletId }: { order: MarketplaceOrder; outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  // Only a known 'offline' blocks the button; any other state leaves it usable.
  const isOffline = useOnlineStatus() === 'offline';
  // An order without a status is shown as completed. The return task is what brings up the button,
  // whatever the status says.
  const { status = 'completed', return_task: task } = order;
  return (
    <OrderCard
      order={order}
      lead={
        <Pill size="md" tone={TONES[status]}>
          {t(`mkord.status.${status}`)}
        </Pill>
      }
      facts={status === 'cancelled' ? [t('mkord.done.restocked')] : []}
      foot={
        task && (
          <View style={styles.foot}>
            {isOffline && (
              <Text style={[styles.offline, { color: theme.tonesGold.fg }]}>
                {t('mkord.till.needsInternet')}
              </Text>
            )}
            <GhostButton
              icon={I.RotateCcw}
              disabled={isOffline}
              onPress={() => openReturn(outletId, order, task)}
            >
              {t('mkord.done.notRecorded')}
            </GhostButton>
          </View>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  foot: { gap: 6 },
  offline: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

/*
 * Lists a member's purchases of hours with what is left of each, and offers to extend or remove
 * them where that applies. Each lot gets its status at the given moment, the rows are sorted by
 * it, and at first the active ones alone are shown. The rest appear after a tap and stay until the
 * list is mounted again. The buttons only report the lot; the caller opens the sheets.
 */
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ShowMoreRow } from '../../kit/controls/ShowMoreRow';
import { timeSpan } from '../../kit/format/timeSpan';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type LotStatus, lotStatus } from './kuotaOffers';
import { lastDayText, prepaidHoursText } from './lotTexts';

/**
 * The order of the rows by status. A status left out here would get index -1 and come before the
 * active ones.
 */
const ORDER: readonly LotStatus[] = ['active', 'used', 'expired', 'reversed'];

/** What is left of each purchase, the next to expire first; what is over only when asked. */
export function LotRows({
  lots,
  nowSec,
  onExtend,
  onRemove,
}: {
  lots: readonly PrepaidLot[];
  /**
   * The moment, in seconds, by which a lot is judged active or over. The list has no clock of its
   * own and changes when the caller renders again.
   */
  nowSec: number;
  /**
   * Without a handler the button isn't there at all. With one it still appears just on active lots
   * that have an expiry, since there is nothing to extend on hours that last forever.
   */
  onExtend?: ((lot: PrepaidLot) => void) | undefined;
  /**
   * Likewise, and just for active lots that were taken over, not for those that were sold.
   */
  onRemove?: ((lot: PrepaidLot) => void) | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [isAll, showAll] = useState(false);
  // Hours that never expire count as infinitely far away and so come last among those of their
  // status.
  const until = ({ expires_at }: PrepaidLot) => expires_at ?? Number.POSITIVE_INFINITY;
  // Of two lots that never expire the difference is Infinity minus Infinity, which is NaN; the
  // final 0 turns that into a tie, and they keep the order they came in. The map makes a new
  // array, so sorting doesn't touch the caller's lots.
  const rows = lots
    .map((lot) => ({ lot, status: lotStatus(lot, nowSec) }))
    .sort((a, b) => ORDER.indexOf(a.status) - ORDER.indexOf(b.status) || until(a.lot) - until(b.lot) || 0);
  // Counted apart from what is shown: with five lots of which two are active, the row below offers
  // three more. If none is active a line says so, also when the old ones are unfolded.
  const active = rows.filter(({ status }) => status === 'active');
  const shown = isAll ? rows : active;
  return (
    <View>
      {active.length === 0 && <MutedText style={styles.sub}>{t('rental.prepaid.none')}</MutedText>}
      {shown.map(({ lot, status }) => {
        const isActive = status === 'active';
        // Empty for hours without an expiry, which are then said to last forever. Lots that are
        // over show their status instead of a day.
        const day = lastDayText(lot);
        return (
          <View key={lot.lot_id} style={[styles.row, { borderColor: theme.rowRule }]}>
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.name}>
                {lot.product_name}
              </Text>
              <MutedText style={styles.sub}>
                {isActive
                  ? [
                      day ? t('rental.prepaid.untilTpl', { day }) : t('rental.kuota.forever'),
                      prepaidHoursText(lot, t, locale),
                    ]
                      .filter(Boolean)
                      .join(' · ')
                  : t(`rental.prepaid.status.${status}`)}
              </MutedText>
            </View>
            <View style={styles.side}>
              {onExtend && isActive && lot.expires_at !== null && (
                <GhostButton
                  accessibilityLabel={`${t('rental.prepaid.extend')}, ${lot.product_name}`}
                  onPress={() => onExtend(lot)}
                >
                  {t('rental.prepaid.extendShort')}
                </GhostButton>
              )}
              {onRemove && isActive && lot.taken_over && (
                <GhostButton
                  accessibilityLabel={`${t('rental.prepaid.remove')}, ${lot.product_name}`}
                  onPress={() => onRemove(lot)}
                >
                  {t('rental.prepaid.removeShort')}
                </GhostButton>
              )}
              <Text style={[styles.left, !isActive && { color: theme.textMuted }]}>
                {timeSpan(lot.minutes_left, t)}
              </Text>
            </View>
          </View>
        );
      })}
      {!isAll && <ShowMoreRow count={rows.length - active.length} onPress={() => showAll(true)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    rowGap: 4,
    paddingVertical: 8,
    borderBottomWidth: 1,
  },
  // A date must not break: both buttons go below it instead.
  texts: { flex: 1, minWidth: 112 },
  side: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12, marginLeft: 'auto' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  left: { flexShrink: 1, fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

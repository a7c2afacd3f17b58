/*
 * Draws the head above one person's column: avatar, name, a short sentence on the day and a thin
 * bar for the share of it that is booked. The width decides how much is said: under 164 the
 * sentence is dropped, from 164 it stands in its short wording beside a smaller avatar, and from
 * 240 in full. The bar needs no room of its own beside the name, so hasBar alone switches it.
 */
import type { BoardColumn } from '@meradin/domain/booking/day/board';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from '../../service/people/StaffAvatar';
import { hoursText } from './outletDay';

/** Below it, only the bar says how full the day is. */
const WITH_FACT = 164;

/** So much has room for a name beside the whole sentence. */
const NAMED_FROM = 240;

/** Whose day it is, and how full. */
export const ColumnHead = memo(function ColumnHead({
  column,
  width,
  hasBar = true,
}: {
  column: BoardColumn;
  width: number;
  hasBar?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isNarrow = width < NAMED_FROM;
  const locale = useLocale();
  const { name, color, working, serves, hasLeft, utilisation } = column;
  const { filled_min: filled, available_min: available } = utilisation;
  // Somebody without any available minutes gets an empty bar instead of a division by zero. The
  // cap keeps an overfull day inside its track: 90 of 480 minutes give 19, and 500 of 480 would
  // give 104 but stay at 100.
  const share = available > 0 ? Math.min(100, Math.round((filled / available) * 100)) : 0;
  // The order matters: having left outweighs not working, and the minutes are named only for
  // somebody who works that day.
  const fact = hasLeft
    ? t('people.left')
    : !working
      ? t(serves ? 'booking.board.off' : 'booking.board.notServing')
      : t(isNarrow ? 'booking.board.filledShort' : 'booking.board.filled', {
          x: hoursText(filled, locale),
          y: hoursText(available, locale),
        });
  return (
    <View testID={`bk-col-head-${column.staffId}`} style={styles.head}>
      <View style={styles.row}>
        <StaffAvatar person={{ shortName: name, color: String(color) }} size={isNarrow ? 28 : 32} />
        <Text role="heading" aria-level={2} numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {width >= WITH_FACT && (
          <MutedText numberOfLines={1} style={styles.fact}>
            {fact}
          </MutedText>
        )}
      </View>
      {hasBar && (
        <View style={[styles.bar, { backgroundColor: theme.schedule.rule }]}>
          <View style={[styles.fill, { width: `${share}%`, backgroundColor: theme.textMuted }]} />
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  head: { flex: 1, minWidth: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, height: 32 },
  name: { flexGrow: 1, flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  fact: { flexShrink: 0, fontSize: 12.5, lineHeight: 16 },
  bar: { height: 4, borderRadius: 2, marginTop: 8, overflow: 'hidden' },
  fill: { height: 4, borderRadius: 2 },
});

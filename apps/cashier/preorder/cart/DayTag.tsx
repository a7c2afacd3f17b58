/*
 * Shows the day of a preordered cart line as a small tag with a calendar. It keeps no state: the
 * day comes from the mark, and without `onPress` the tag is disabled and only informs.
 */
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PreorderMark } from '../../order/cartLine';

/** On the line in the cart: it goes home on that day, and a tap changes it. */
export function DayTag({ mark, onPress }: { mark: PreorderMark; onPress?: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const day = dayLabel(mark.readyDate, useLocale());
  return (
    <Press
      label={t('preorderCart.tag', { day })}
      disabled={!onPress}
      onPress={onPress}
      reach={{ top: 10, bottom: 10 }}
      style={[styles.tag, { backgroundColor: theme.chip }]}
    >
      <I.Calendar size={14} color={theme.textSub} />
      <Text style={styles.day}>{day}</Text>
    </Press>
  );
}

/**
 * `alignSelf` keeps the tag as wide as its content; in a column it would otherwise stretch across
 * the line.
 */
const styles = StyleSheet.create({
  tag: {
    alignSelf: 'flex-start',
    height: 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginBottom: 6,
    paddingHorizontal: 8,
    borderRadius: 8,
  },
  day: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

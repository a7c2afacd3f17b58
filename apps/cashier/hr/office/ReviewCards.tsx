/*
 * Turns each review item into a pressable card with a picture, a sentence and its day. Which card
 * is open is decided outside: a press hands the item's key to onOpen, and the parent passes the
 * open one back as openKey. The cards come back as a bare array, so spacing and scrolling are up
 * to whoever renders them.
 */
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Photo } from '../../kit/Photo';
import { Press } from '../../kit/Press';
import { Monogram } from '../../kit/phone/Monogram';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { reviewSentence } from './reviewTexts';
import { dayText } from './TimeForm';
import { wallClock } from './wallClock';

/** One punch may raise two questions. */
export const reviewKey = ({ kind, id }: ReviewItem): string => `${kind} ${id}`;

/** What a manager has to look at, each in one sentence. */
export function ReviewCards(props: {
  items: readonly ReviewItem[];
  /**
   * In the form reviewKey makes, such as "forgot_out came". Undefined, or a key that no item has,
   * leaves all cards closed.
   */
  openKey: string | undefined;
  offsetMin: number;
  onOpen: (key: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Made once per render and shared by all cards, so that their times follow the outlet's offset
  // and one locale.
  const clock = wallClock(props.offsetMin, locale);
  return props.items.map((item) => {
    const { title, sub } = reviewSentence(item, t, clock);
    // Serves as React key, too. With the id alone, two questions about one punch would clash in
    // the list and open together.
    const key = reviewKey(item);
    const isOpen = key === props.openKey;
    // The border is there on a closed card as well, in the colour of its surface, so that opening
    // it doesn't shift the content. The picture is the photo if there is one, else a monogram of
    // the name, else a plain user icon. The testID holds the kind alone, so items of one kind
    // share it.
    return (
      <Press
        key={key}
        testID={`review-${item.kind}`}
        selected={isOpen}
        onPress={() => props.onOpen(key)}
        style={[
          styles.card,
          { backgroundColor: theme.surface, borderColor: isOpen ? theme.text : theme.surface },
        ]}
      >
        {item.photo_url ? (
          <Photo uri={item.photo_url} fit="cover" style={styles.photo} />
        ) : item.name ? (
          <Monogram label={item.name} seed={item.employee_id ?? ''} size={44} />
        ) : (
          <View style={[styles.photo, styles.nobody, { backgroundColor: theme.chip }]}>
            <I.User size={22} color={theme.textMuted} />
          </View>
        )}
        <View style={styles.texts}>
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          <SubText numberOfLines={1}>{sub}</SubText>
        </View>
        <SubText style={styles.day}>{dayText(item.date, locale)}</SubText>
      </Press>
    );
  });
}

const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 2,
    borderRadius: 18,
  },
  photo: { width: 44, height: 44, borderRadius: 12 },
  nobody: { alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  day: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

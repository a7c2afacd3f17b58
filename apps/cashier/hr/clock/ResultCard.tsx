/*
 * Shows over the camera how the present attempt to clock in stands. The attempt comes from
 * useClockIn; cardOf turns it into a small Card of texts and a tone, and the layout below draws
 * that without knowing most of the states. The layout looks at the attempt itself for two of them:
 * 'kept' shows the picture taken, and 'asked' adds two buttons that lead to answerIntent.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Photo } from '../../kit/Photo';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useHours } from '../useHours';
import type { Attempt } from './attempt';
import { answerIntent, useClockIn } from './clock';

/** Below it, a name in the largest letters leaves no room for its time. */
const ROOMY_FROM = 600;

/**
 * The first three have colours in the theme. 'plain' has none and is drawn white on a dark veil.
 */
type Tone = 'green' | 'gold' | 'rose' | 'plain';

interface Card {
  tone: Tone;
  title: string;
  /**
   * Undefined is spelled out because the 'taken' case passes it on purpose when there is nothing
   * to add.
   */
  sub?: string | undefined;
  /** At the right, in large. */
  word?: string;
  /**
   * The word is drawn inside the block for the time, so a card with a word but no time would not
   * show the word.
   */
  time?: string;
}

/** Name and time, large enough to be read from the door. It leaves the face in view: a wrong name is noticed. */
export function ResultCard({ isLow }: { isLow: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const hours = useHours();
  const isNarrow = useWindowDimensions().width < ROOMY_FROM;
  const { attempt } = useClockIn();
  // cardOf can be called above its declaration because function declarations are hoisted. It uses
  // t, locale and hours, so the call must stay below those.
  const card = cardOf(attempt);
  if (!card) return null;

  // There is no default case. Under strict null checks, a new state of Attempt without a case here
  // fails to compile instead of showing nothing.
  function cardOf(now: Attempt): Card | null {
    switch (now.is) {
      case 'idle':
        return null;
      case 'looking':
        return { tone: 'plain', title: t(`hr.coach.${now.coach}`) };
      // As a string, even a 0 is truthy and gets drawn; the number 0 would fail the `card.time &&`
      // test below.
      case 'countdown':
        return { tone: 'plain', title: t('hr.clock.stay'), time: String(now.left) };
      // A lacking break takes the line before the hours worked. The test is for undefined, so 0
      // minutes still get their line.
      case 'taken':
        return {
          tone: 'green',
          title: now.name,
          word: t(`hr.kind.${now.kind}`),
          time: clockAt(now.at, locale),
          sub: now.lacksBreak
            ? t('hr.clock.lacksBreak')
            : now.minutes === undefined
              ? undefined
              : t('hr.clock.workedTpl', { time: hours(now.minutes) }),
        };
      case 'alreadyIn':
        return {
          tone: 'gold',
          title: now.name,
          sub: t('hr.clock.sinceTpl', { time: clockAt(now.since, locale) }),
        };
      case 'recorded':
        return { tone: 'green', title: t('hr.clock.recorded') };
      // The name may be missing here. The title then says that the punch is kept, and the line
      // below leaves out that part so as not to say it twice.
      case 'kept':
        return {
          tone: 'green',
          title: now.name ?? t('hr.clock.kept'),
          sub: now.name ? `${t('hr.clock.kept')}. ${t('hr.clock.keptSub')}` : t('hr.clock.keptSub'),
          word: t(`hr.kind.${now.kind}`),
          time: clockAt(now.at, locale),
        };
      // The title is the name alone; the question stands below it, and its answers are the two
      // buttons at the foot of the card.
      case 'asked':
        return { tone: 'gold', title: now.name, sub: t('hr.clock.meant') };
      // Codes come with underscores, while the text keys are in camel case.
      case 'refused':
        return { tone: 'rose', title: t(`error.code.${camel(now.code)}`) };
      // A hint picks its advice from the same texts that coach people during 'looking'; without
      // one a general line stands in.
      case 'unknown':
        return {
          tone: 'gold',
          title: t('hr.clock.unknown'),
          sub: t(now.hint ? `hr.coach.${now.hint}` : 'hr.clock.unknownSub'),
        };
      case 'noCamera':
        return { tone: 'rose', title: t('hr.clock.noCamera'), sub: t('hr.clock.noCameraSub') };
      case 'notKept':
        return { tone: 'rose', title: t('hr.clock.notKept'), sub: t('hr.clock.notKeptSub') };
    }
  }
  const colours = { green: theme.tonesGreen, gold: theme.tonesGold, rose: theme.tonesRose, plain: null };
  const tone = colours[card.tone];
  const ink = tone?.fg ?? '#FFFFFF';
  // The live region lets a screen reader speak each new result without breaking into what it is
  // saying.
  return (
    <View
      aria-live="polite"
      testID="clock-result"
      style={[
        styles.card,
        isLow && styles.low,
        { backgroundColor: tone?.bg ?? 'rgba(15,23,42,0.78)' },
        attempt.is === 'asked' && styles.column,
      ]}
    >
      <View style={styles.row}>
        {card.tone === 'green' &&
          (attempt.is === 'kept' ? (
            <Photo uri={attempt.picture} fit="cover" style={[styles.photo, isNarrow && styles.small]} />
          ) : (
            <View style={[styles.tick, { backgroundColor: theme.tonesGreen.border }]}>
              <I.Check size={26} color="#FFFFFF" />
            </View>
          ))}
        <View style={styles.texts}>
          <Text
            numberOfLines={2}
            style={[
              styles.title,
              card.tone !== 'plain' && !isLow && styles.large,
              isNarrow && styles.fits,
              { color: ink },
            ]}
          >
            {card.title}
          </Text>
          {card.sub && <Text style={[styles.sub, { color: ink }]}>{card.sub}</Text>}
        </View>
        {card.time && (
          <View>
            {card.word && <Text style={[styles.word, { color: ink }]}>{card.word}</Text>}
            <Text style={[styles.time, { color: ink }]}>{card.time}</Text>
          </View>
        )}
      </View>
      {attempt.is === 'asked' && (
        <View style={styles.row}>
          {(['in', 'out'] as const).map((kind) => (
            <Press
              key={kind}
              onPress={() => void answerIntent(attempt, kind)}
              style={[styles.answer, { backgroundColor: theme.surface }]}
            >
              <Text style={styles.word}>{t(`hr.clock.meant.${kind}`)}</Text>
            </Press>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * Turns 'too_far_away' into 'tooFarAway'; a code without underscores stays as it is.
 */
const camel = (code: string) => code.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());

/**
 * Later styles win in the arrays above, so their order counts. On a narrow window a green title
 * gets 32 from `large` and then 22 from `fits`, while it keeps the heavy font.
 */
const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    left: 16,
    right: 16,
    bottom: 16,
    minHeight: 96,
    justifyContent: 'center',
    paddingHorizontal: 20,
    paddingVertical: 14,
    borderRadius: 24,
  },
  low: {
    left: 8,
    right: 8,
    bottom: 8,
    minHeight: 64,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 18,
  },
  column: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  tick: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  photo: { width: 64, height: 64, borderRadius: 16 },
  small: { width: 48, height: 48, borderRadius: 14 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  large: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 32, lineHeight: 40 },
  fits: { fontSize: 22, lineHeight: 28 },
  sub: { fontSize: 15, lineHeight: 20 },
  word: { fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'right' },
  time: {
    fontSize: 28,
    lineHeight: 34,
    fontWeight: '800',
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
  answer: { flex: 1, height: 52, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});

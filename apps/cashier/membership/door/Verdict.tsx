/*
 * Draws one judged case as a card: the name, the verdict in large type, a line about the
 * membership, and below them what can be done. A case with `insideAt` ahead of it counts down and
 * offers a hold button, which changes the shared store of cases directly; otherwise the outcome's
 * actions become buttons that report through `onAct`. Nobody who is inside gets buttons. Wide
 * windows add a sign in a disc, ringed by the time left. The card itself lets nobody in, not even
 * when the countdown reaches zero.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I, type IconComponent } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import type { ToneGroup } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { holdShown } from './doorCases';
import type { DoorAction } from './doorPolicy';
import { membershipText, type Spoken, verdictText } from './doorTexts';
import type { JudgedCase } from './judgeCase';
import { AUTO_IN_MS } from './useDoor';

/** Read from two metres away, by people who are in a hurry. */
export function Verdict(props: {
  one: JudgedCase;
  spoken: Spoken;
  onAct: (one: JudgedCase, action: DoorAction) => void;
}) {
  const { one, spoken, onAct } = props;
  const t = useT();
  const theme = useThemeOnly();
  const isWide = useWindowDimensions().width >= 700;
  // Somebody's own check-in can turn their judgement into `duplicate`, whose tone is gold.
  // `isInside` keeps the card green for them all the same.
  const isGreen = one.outcome.tone === 'green' || one.isInside;
  // Passed is asked first, so that a green outcome turns steel once somebody else stands there.
  // What remains is drawn in gold, `rose` outcomes included.
  const tone = one.isPassed ? theme.tonesSteel : isGreen ? theme.tonesGreen : theme.tonesGold;
  // Zero without `insideAt`. `holdShown` clears that field, so holding somebody swaps the
  // countdown for the action buttons.
  const left = useSecondsLeft(one.insideAt);
  // The order comes from `doorPolicy`: the first action becomes the large button, the others
  // follow as ghost buttons.
  const [first, ...others] = one.outcome.actions;
  const word = one.isPassed ? t('mbr.door.says.passed') : verdictText(one, spoken);
  return (
    <View aria-live="polite" style={[styles.card, !isWide && styles.low, { backgroundColor: tone.bg }]}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, !isWide && styles.smallName, { color: tone.fg }]}>
          {one.name}
          {isWide && one.memberNo && <Text style={styles.number}>{`\u00a0\u00a0\u00a0${one.memberNo}`}</Text>}
        </Text>
        <Text
          numberOfLines={2}
          adjustsFontSizeToFit
          style={[styles.word, !isWide && styles.smallWord, { color: tone.fg }]}
        >
          {word}
        </Text>
        <Text numberOfLines={2} style={[styles.about, { color: tone.fg }]}>
          {membershipText(one, spoken)}
        </Text>
        {one.isInside ? null : left > 0 ? (
          <View style={styles.buttons}>
            <GhostButton onPress={holdShown}>{t('mbr.door.hold')}</GhostButton>
            <Text style={[styles.auto, { color: tone.fg }]}>{t('mbr.door.inAfter', { n: left })}</Text>
          </View>
        ) : (
          <View style={styles.buttons}>
            {first && (
              <PrimaryCta
                label={t(`mbr.door.act.${first}`)}
                onPress={() => onAct(one, first)}
                style={styles.main}
              />
            )}
            {others.map((action) => (
              <GhostButton key={action} onPress={() => onAct(one, action)}>
                {t(`mbr.door.act.${action}`)}
              </GhostButton>
            ))}
          </View>
        )}
      </View>
      {isWide && <Mark tone={tone} sign={signOf(one)} left={left} />}
    </View>
  );
}

const SIZE = 144;
/**
 * The stroke is 8 wide and half of it lies outside the radius: 68 + 4 = 72, just half of SIZE. A
 * larger radius or a thicker stroke would be cut off at the edges.
 */
const RADIUS = 68;
/**
 * The ring's circumference, about 427. Dashes are measured along the path, so the visible part of
 * the ring is a share of this.
 */
const ROUND = 2 * Math.PI * RADIUS;

/** A tick is only for who is in, or about to be: whoever reads it lets them pass. */
const signOf = ({ isInside, insideAt, judged }: JudgedCase): IconComponent | null =>
  isInside || insideAt ? I.Check : judged === 'duplicate' ? I.AlertTri : null;

/** What the colour says, for those who don't see it; around it runs the time until they are in. */
function Mark({ tone, sign: Sign, left }: { tone: ToneGroup; sign: IconComponent | null; left: number }) {
  // `left` is in whole seconds, so the ring shrinks in steps. Were AUTO_IN_MS 4000, 3 seconds left
  // would give 0.75 and a dash of about 320 out of 427.
  const share = (left * 1000) / AUTO_IN_MS;
  return (
    <View style={styles.mark}>
      {left > 0 && (
        <View style={styles.ring}>
          <Svg width={SIZE} height={SIZE}>
            <Circle
              cx={SIZE / 2}
              cy={SIZE / 2}
              r={RADIUS}
              fill="none"
              stroke={tone.fg}
              strokeWidth={8}
              strokeLinecap="round"
              strokeDasharray={`${ROUND * share} ${ROUND}`}
              transform={`rotate(-90 ${SIZE / 2} ${SIZE / 2})`}
            />
          </Svg>
        </View>
      )}
      {Sign && (
        <View style={[styles.disc, { backgroundColor: tone.border }]}>
          <Sign size={60} color="#FFFFFF" strokeWidth={3} />
        </View>
      )}
    </View>
  );
}

/**
 * Whole seconds until a moment given in epoch milliseconds, never below zero. It only tells the
 * time; nothing happens here when it runs out.
 */
function useSecondsLeft(until: number | undefined): number {
  // Rounded up, so that 2100 ms reads as 3 and zero appears only when the moment has come. A
  // moment in the past gives 0 too.
  const read = () => (until === undefined ? 0 : Math.max(0, Math.ceil((until - Date.now()) / 1000)));
  const [left, setLeft] = useState(read);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it reads the clock
  useEffect(() => {
    // The state still holds the seconds of the previous `until`. Reading at once spares a new case
    // from showing them until the first tick.
    setLeft(read());
    if (until === undefined) return;
    // Ticking five times a second shows a new second soon after it begins. Ticks within the same
    // second set the same number, which changes nothing on the screen.
    const ticking = setInterval(() => setLeft(read()), 200);
    return () => clearInterval(ticking);
  }, [until]);
  // When `until` is cleared, the state is still old during that render, since effects run after
  // it. Answering 0 here ends the countdown without a last flash of it.
  return until === undefined ? 0 : left;
}

const styles = StyleSheet.create({
  card: {
    minHeight: 268,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 24,
    padding: 28,
    borderRadius: 22,
  },
  low: { minHeight: 0, padding: 20 },
  texts: { flex: 1, minWidth: 0, gap: 8 },
  name: { fontSize: 24, lineHeight: 30, fontWeight: '700' },
  smallName: { fontSize: 20, lineHeight: 26 },
  number: { fontSize: 16, fontWeight: '500', fontVariant: ['tabular-nums'] },
  word: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 64, lineHeight: 70, letterSpacing: -2 },
  smallWord: { fontSize: 38, lineHeight: 44, letterSpacing: -1 },
  about: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, paddingTop: 8 },
  main: { minWidth: 160 },
  auto: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  mark: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', top: 0, left: 0 },
  disc: { width: 116, height: 116, borderRadius: 58, alignItems: 'center', justifyContent: 'center' },
});

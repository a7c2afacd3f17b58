/*
 * Draws a slide's picture: a disc and a dashed ring, a demo card over them, and up to two labelled
 * chips that float at opposite corners. The slide supplies the card's icon and the chips; a chip's
 * place in the list decides its corner, colours and motion. The whole picture is hidden from
 * screen readers.
 */
import { StyleSheet, View } from 'react-native';
import { I, type IconComponent } from '../../kit/icons/I';
import { yoyoLoop } from '../../kit/motion/keyframes';
import { useLoop } from '../../kit/motion/useLoop';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AnimatedView } from '../../platform/animated';
import { DemoCard } from './DemoCard';
import type { OnboardingSlide } from './slides';

const DISC = 224;
/**
 * Keyed by the icon names that chips carry. A name that is not here falls back to the check mark
 * in Chip.
 */
const ICONS: Record<string, IconComponent> = {
  meja: I.Table,
  bag: I.Bag,
  fire: I.ChefHat,
  check: I.Check,
  qr: I.Qr,
  split: I.Split,
  scan: I.Scan,
  scale: I.Scale,
  stok: I.Box,
  bolt: I.Torch,
  crown: I.Crown,
  note: I.Receipt,
  user: I.User,
  cash: I.Cash,
  clock: I.Clock,
};

/**
 * Takes the angle first and the height later, so that one tilt serves both the resting style and
 * the loop. A transform replaces the one before it as a whole, so the rotation has to be given
 * along with each height.
 */
const tilted = (degrees: string) => (translateY: number) => ({
  transform: [{ translateY }, { rotate: degrees }],
});
/**
 * Built once, outside the components, so the loops stay the same objects between renders. The two
 * differ in height and duration, which keeps the chips from moving in step.
 */
const FLOATS = [
  { style: tilted('-3deg'), loop: yoyoLoop(tilted('-3deg'), 0, -12, 2_000, 'quad') },
  { style: tilted('4deg'), loop: yoyoLoop(tilted('4deg'), 0, -9, 1_700, 'quad') },
] as const;

/** A slide's picture: a card of the till, and two things that it does. */
export function OnbArt({ slide }: { slide: OnboardingSlide }) {
  const theme = useThemeOnly();
  // Chips after the second are ignored, and a missing one is simply not drawn.
  const [first, second] = slide.chips;
  return (
    <View aria-hidden style={styles.stage}>
      <View style={[styles.disc, { backgroundColor: theme.brandTint }]} />
      <View style={[styles.ring, { borderColor: theme.brandText }]} />
      <View>
        <DemoCard art={slide.icon} />
      </View>
      {first && <Chip chip={first} at={0} />}
      {second && <Chip chip={second} at={1} />}
    </View>
  );
}

function Chip({ chip, at }: { chip: OnboardingSlide['chips'][number]; at: 0 | 1 }) {
  const theme = useThemeOnly();
  const { loop, style } = FLOATS[at];
  const motion = useLoop(loop, style(0), 'os');
  const Icon = ICONS[chip.icon] ?? I.Check;
  const isSecond = at === 1;
  return (
    <AnimatedView
      style={[styles.chip, isSecond ? styles.low : styles.high, { backgroundColor: theme.surface }, motion]}
    >
      <View style={[styles.icon, { backgroundColor: isSecond ? theme.tonesGreen.bg : theme.brandTint }]}>
        <Icon size={14} color={isSecond ? theme.tonesGreen.fg : theme.brandText} />
      </View>
      <Text style={styles.label}>{chip.label}</Text>
    </AnimatedView>
  );
}

/**
 * Disc and ring have no offsets, so the stage's centring places them. The ring measures 1.12 *
 * 224, about 251, and fits the stage's height of 270.
 */
const styles = StyleSheet.create({
  stage: { width: '100%', maxWidth: 340, height: 270, alignItems: 'center', justifyContent: 'center' },
  disc: { position: 'absolute', width: DISC, height: DISC, borderRadius: DISC / 2 },
  ring: {
    position: 'absolute',
    width: 1.12 * DISC,
    height: 1.12 * DISC,
    borderRadius: DISC,
    borderWidth: 1,
    borderStyle: 'dashed',
    opacity: 0.25,
  },
  chip: {
    position: 'absolute',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    padding: 6,
    paddingRight: 11,
    borderRadius: 13,
    boxShadow: '0 8px 20px rgba(15,23,42,0.16)',
  },
  high: { left: 2, top: 20 },
  low: { right: 0, bottom: 24 },
  icon: { width: 26, height: 26, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
});

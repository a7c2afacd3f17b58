/*
 * Shows a welcome page with sign-up, sign-in and a link to a short set of slides, under a bar that
 * stays in place. One flag in Introduction picks the page or the slides, and the same two
 * callbacks reach both, so signing in or up is possible from either. The welcome page sizes its
 * picture and text from the window through the layout functions, while the slides take their
 * content from the kind of business stored on the device.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { useReducedMotion } from '../../kit/motion/reduceMotion';
import { LOW_WINDOW } from '../../kit/phone/gridLayout';
import { SubText, Text } from '../../kit/text/Text';
import { CONTROL } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { onBackButton } from '../../platform/backButton';
import { BrandMark } from '../signin/BrandMark';
import { TextLink } from '../signin/TextLink';
import { Dot } from './Dot';
import { readDeviceVertical } from './deviceFlags';
import { doorLayout, phoneWelcomeScene } from './doorLayout';
import { WelcomeFloorScene } from './floorScene';
import { OnbArt } from './OnbArt';
import { onboardingNext, onboardingSlides } from './slides';
import type { WelcomeProps } from './welcomeSlot';

/** Above and below the page's content: the bar, the buttons and their room. */
const BARS_H = 300;
/**
 * From this width on, sizes come from doorLayout; below it, from phoneWelcomeScene and the fixed
 * styles.
 */
const WIDE_FROM = 700;

/** What Meradin is, for a phone that nobody has used yet. Everything but signing in may be skipped. */
export function Introduction(props: WelcomeProps) {
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  // Each change unmounts the view that was shown, so slides that are opened again start at the
  // first one.
  const [reads, setReads] = useState(false);
  // Listens for the back button only while the slides are open. It closes them from whichever
  // slide is shown, whereas the Back link goes one slide back until the first.
  useEffect(
    () =>
      reads
        ? onBackButton(() => {
            setReads(false);
            return true;
          })
        : undefined,
    [reads],
  );
  return (
    <View
      style={[
        styles.screen,
        { backgroundColor: theme.surface, paddingTop: insets.top + 12, paddingBottom: insets.bottom + 16 },
      ]}
    >
      <View style={styles.bar}>
        <BrandMark size={40} />
        <View style={styles.fill} />
        <LangSwitcher compact />
      </View>
      {reads ? (
        <Slides {...props} onBack={() => setReads(false)} />
      ) : (
        <Welcome {...props} onRead={() => setReads(true)} />
      )}
    </View>
  );
}

function Welcome({ onSignIn, onSignUp, onRead }: WelcomeProps & { onRead: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { width, height, fontScale } = useWindowDimensions();
  const isWide = width >= WIDE_FROM;
  const door = doorLayout(width, height);
  // A phone window of 390 by 844 at font scale 1 leaves 844 - 300 = 544 for picture and text,
  // which gives a picture of 338 by 288.
  const scene = isWide
    ? { w: door.sceneW, h: door.sceneH }
    : phoneWelcomeScene(width, height - BARS_H, fontScale);
  // The picture is the first child: the default column puts it above the text, and row-reverse
  // puts it after the text in the row.
  const isBeside = isWide && door.mode === 'side';
  // Where no picture fits, phoneWelcomeScene gives null and doorLayout a height of 0. Both checks
  // are needed to leave it out.
  const picture = scene && scene.h > 0 && (
    <WelcomeFloorScene width={scene.w} height={scene.h} dark={theme.dark} />
  );
  // In a wide window the title's line height uses the same 1.12 that doorLayout measures with, so
  // a title of 50 takes 56 a line in both. Change them together, or the text outgrows the height
  // reserved for it.
  return (
    <ScrollView
      contentContainerStyle={[styles.page, isBeside && { flexDirection: 'row-reverse', gap: door.gap }]}
      showsVerticalScrollIndicator={false}
    >
      {picture}
      <View style={[styles.text, isWide && { width: door.textW }]}>
        <Text
          role="heading"
          style={[
            styles.title,
            isWide && { fontSize: door.titleSize, lineHeight: Math.round(1.12 * door.titleSize) },
            !isBeside && styles.centred,
          ]}
        >
          {t('phone.welcome.title')}
        </Text>
        <SubText style={[styles.sub, !isBeside && styles.centred]}>{t('phone.welcome.sub')}</SubText>
        <View style={styles.buttons}>
          <PrimaryCta label={t('login.register')} onPress={onSignUp} />
          <GhostButton onPress={onSignIn} style={{ minHeight: CONTROL.lg }}>
            {t('login.submit')}
          </GhostButton>
          <TextLink label={t('phone.welcome.read')} onPress={onRead} style={styles.link} />
        </View>
      </View>
    </ScrollView>
  );
}

function Slides({ onSignIn, onSignUp, onBack }: WelcomeProps & { onBack: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const reduce = useReducedMotion();
  // A low window drops the picture, so that the text and the buttons keep the height.
  const hasRoom = useWindowDimensions().height >= LOW_WINDOW;
  // The mixed set shows until the stored kind is read, and stays if none is stored or the read
  // fails.
  const [kind, setKind] = useState('mixed');
  const [at, setAt] = useState(0);
  useEffect(() => {
    void readDeviceVertical().then((vertical) => vertical && setKind(vertical));
  }, []);
  const slides = onboardingSlides(kind, t);
  // A change of kind can bring another number of slides while the place stays, so a place past the
  // end shows the first slide. The set must hold at least one.
  const slide = slides[at] ?? slides[0]!;
  const next = onboardingNext(at, slides.length);
  // The title is the key of both picture and dots: a new title mounts the picture afresh, and
  // titles must differ within a set. On the last slide the main button turns from going on to
  // signing up.
  return (
    <>
      <ScrollView contentContainerStyle={styles.page} showsVerticalScrollIndicator={false}>
        {hasRoom && <OnbArt key={slide.title} slide={slide} />}
        <View style={styles.slide}>
          <Text style={[styles.kicker, { color: theme.brandText }]}>{slide.kicker}</Text>
          <Text role="heading" style={[styles.title, styles.centred]}>
            {slide.title}
          </Text>
          <SubText style={[styles.sub, styles.centred]}>{slide.body}</SubText>
        </View>
      </ScrollView>
      <View style={styles.dots}>
        {slides.map(({ title }, place) => (
          <Dot key={title} label={title} active={place === at} reduce={reduce} onPress={() => setAt(place)} />
        ))}
      </View>
      <View style={styles.ends}>
        <PrimaryCta
          label={t(next.done ? 'login.register' : 'phone.welcome.next')}
          onPress={() => (next.done ? onSignUp() : setAt(next.index))}
        />
        <View style={styles.links}>
          <TextLink label={t('common.back')} onPress={at > 0 ? () => setAt(at - 1) : onBack} />
          <TextLink label={t('login.submit')} onPress={onSignIn} />
        </View>
      </View>
    </>
  );
}

/**
 * phoneWelcomeTextH repeats some of these numbers: line heights 33 and 22, the subtitle's margin
 * of 10, and the page's padding of 26 on either side as 52. Changing one here without the other
 * makes the picture's size wrong.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  fill: { flex: 1 },
  bar: { height: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 26 },
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, paddingHorizontal: 26 },
  text: { width: '100%', maxWidth: 440 },
  title: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontWeight: '800',
    fontSize: 28,
    lineHeight: 33,
    letterSpacing: -0.3,
  },
  sub: { marginTop: 10, fontSize: 15, lineHeight: 22 },
  centred: { textAlign: 'center' },
  buttons: { marginTop: 20, gap: 10 },
  link: { alignSelf: 'center' },
  slide: { width: '100%', maxWidth: 420, marginTop: 8 },
  kicker: { fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center', marginBottom: 6 },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 8, paddingVertical: 16 },
  ends: { width: '100%', maxWidth: 472, alignSelf: 'center', paddingHorizontal: 26, gap: 4 },
  links: { flexDirection: 'row', justifyContent: 'space-between' },
});

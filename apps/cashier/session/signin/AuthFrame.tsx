/*
 * Lays out the screens before the till: a heading, an optional lead, the form itself and what
 * stands at the foot. `AuthFrame` picks the phone or the tablet layout and passes the same props
 * to either, so a screen needn't know which one it is in. The device's back button is wired up
 * there, once for both, and calls the same `onBack` as the arrow that the layouts draw.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { KeyboardFrame } from '../../kit/keyboard/KeyboardFrame';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { onBackButton } from '../../platform/backButton';
import { openPrivacy, openSupport } from '../../shell/makerPages';
import { AuthFooterLinks } from './AuthFooterLinks';
import { BrandMark } from './BrandMark';

export interface AuthFrameProps {
  title: string;
  lead?: string;
  /**
   * Leaving it out removes the arrow and the handling of the device's back button; on a phone the
   * brand mark then takes the arrow's place.
   */
  onBack?: () => void;
  children: ReactNode;
  /** The way to another screen, at the foot. */
  foot?: ReactNode;
}

/** A screen before the till: white paper on a phone, a card on a tablet. */
export function AuthFrame(props: AuthFrameProps) {
  const { onBack } = props;
  // An effect event sees the latest `onBack`, so a caller may pass a new function on each render
  // without the listener being registered again.
  const goBack = useEffectEvent(() => {
    onBack?.();
    return true;
  });
  const mayGoBack = Boolean(onBack);
  // Depends on whether there is a way back, not on the function itself. What `onBackButton`
  // returns becomes the cleanup that React runs when `mayGoBack` changes or the screen goes.
  useEffect(() => (mayGoBack ? onBackButton(() => goBack()) : undefined), [mayGoBack]);
  return useIsPhone() ? <PhonePage {...props} /> : <TabletCard {...props} />;
}

/**
 * The page fills at least the height of the screen, and `pageFoot` grows into what is left, so the
 * foot sits at the bottom below a short form and simply follows a long one. The footer links, and
 * the version with them, are dropped when there is neither a privacy nor a support page; the
 * tablet shows them regardless.
 */
function PhonePage({ title, lead, onBack, children, foot }: AuthFrameProps) {
  const theme = useThemeOnly();
  // With a lower inset of 34 the page ends in 20 + 34 = 54 points of padding, which keeps the last
  // link clear of the screen's edge.
  const insets = useSafeAreaInsets();
  return (
    <KeyboardFrame style={{ backgroundColor: theme.surface, paddingTop: insets.top }}>
      <KeyboardScrollView
        contentContainerStyle={[styles.page, { paddingBottom: 20 + insets.bottom }]}
        showsVerticalScrollIndicator={false}
      >
        <View style={styles.head}>
          {onBack ? <BackButton onPress={onBack} /> : <BrandMark />}
          <LangSwitcher compact />
        </View>
        <Text role="heading" style={[styles.title, onBack ? styles.titleBelowBack : styles.titleBelowMark]}>
          {title}
        </Text>
        {lead && <SubText style={styles.lead}>{lead}</SubText>}
        {children}
        {foot && <View style={styles.pageFoot}>{foot}</View>}
        {(openPrivacy || openSupport) && <AuthFooterLinks />}
      </KeyboardScrollView>
    </KeyboardFrame>
  );
}

/**
 * The card's automatic vertical margins share out the spare height and so centre it between the
 * bar and the footer links. When the form is taller than the screen, they shrink to nothing and
 * the column scrolls.
 */
function TabletCard({ title, lead, onBack, children, foot }: AuthFrameProps) {
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  return (
    <KeyboardFrame style={{ backgroundColor: theme.frameBg, paddingTop: insets.top }}>
      <KeyboardScrollView contentContainerStyle={styles.desk} showsVerticalScrollIndicator={false}>
        <View style={styles.bar}>
          <BrandMark size={44} />
          <Text style={styles.brand}>Meradin</Text>
          <LangSwitcher compact onTray />
        </View>
        <View
          style={[
            styles.card,
            { backgroundColor: theme.surface, boxShadow: theme.dark ? undefined : CARD_SHADOW },
          ]}
        >
          {onBack && (
            <View style={styles.backInCard}>
              <BackButton onPress={onBack} />
            </View>
          )}
          <Text role="heading" style={[styles.title, onBack && styles.titleInCard]}>
            {title}
          </Text>
          {lead && <SubText style={styles.lead}>{lead}</SubText>}
          {children}
          {foot && <View style={styles.cardFoot}>{foot}</View>}
        </View>
        <AuthFooterLinks />
      </KeyboardScrollView>
    </KeyboardFrame>
  );
}

/**
 * The arrow of 22 is centred in a touch area of 44, which leaves 11 empty points on each side. The
 * left margin of -11 takes them back, so that the arrow itself lines up with the title.
 */
function BackButton({ onPress }: { onPress: () => void }) {
  const t = useT();
  return (
    <Press label={t('common.back')} onPress={onPress} style={styles.back}>
      <I.ArrowL size={22} />
    </Press>
  );
}

const CARD_SHADOW = '0 1px 2px rgba(15,23,42,0.05), 0 12px 40px rgba(15,23,42,0.07)';

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingTop: 12, paddingHorizontal: 24 },
  head: { height: 56, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  back: { width: 44, height: 44, marginLeft: -11, alignItems: 'center', justifyContent: 'center' },
  title: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontWeight: '800',
    fontSize: 32,
    lineHeight: 40,
    letterSpacing: -0.32,
  },
  titleBelowMark: { marginTop: 48 },
  titleBelowBack: { marginTop: 16 },
  backInCard: { marginTop: -16 },
  titleInCard: { marginTop: 4 },
  lead: { marginTop: 6, fontSize: 16, lineHeight: 22, fontWeight: '500' },
  pageFoot: { flexGrow: 1, justifyContent: 'flex-end', paddingTop: 20 },
  desk: { flexGrow: 1, alignItems: 'center', paddingHorizontal: 32 },
  bar: { alignSelf: 'stretch', height: 76, flexDirection: 'row', alignItems: 'center', gap: 14 },
  brand: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  card: { width: '100%', maxWidth: 480, marginVertical: 'auto', padding: 40, borderRadius: 24 },
  cardFoot: { marginTop: 12, marginBottom: -12 },
});

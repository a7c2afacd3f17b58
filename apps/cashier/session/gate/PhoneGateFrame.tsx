/*
 * Lays out a scrolling page for a gate: a head row, a large title, an optional lead line and then
 * whatever the caller passes as children. The head names the place from useGatePlace and holds the
 * language switcher at its right. The page may grow to the full height, so children can push
 * themselves to the bottom with an auto margin.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { Press } from '../../kit/Press';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OutletBadge } from '../../shell/OutletBadge';
import { isLowGate } from './pinKeyHeight';
import { useGatePlace } from './useGatePlace';

/** The phone's gates: white paper that says where this till stands. */
export function PhoneGateFrame(props: {
  title: string;
  lead?: string;
  /**
   * When given, the back arrow takes the place of the outlet badge; the two never show together.
   */
  onBack?: () => void;
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The insets are added to 12 of padding: a top inset of 47 gives 59. The surface colour lies on
  // the scroll view itself, so it still reaches behind the system bars.
  const insets = useSafeAreaInsets();
  const place = useGatePlace();
  // Follows the window, so turning the phone decides anew whether the title's top margin is 20 or
  // 8.
  const { height } = useWindowDimensions();
  return (
    <PadScrollView
      style={{ backgroundColor: theme.surface }}
      contentContainerStyle={[
        styles.page,
        { paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 },
      ]}
      showsVerticalScrollIndicator={false}
    >
      <View style={styles.head}>
        {props.onBack ? (
          <Press label={t('common.back')} onPress={props.onBack} style={styles.back}>
            <I.ArrowL size={22} />
          </Press>
        ) : (
          <OutletBadge name={place.title} />
        )}
        <View style={styles.place}>
          <Text numberOfLines={1} style={styles.name}>
            {place.title || 'Meradin'}
          </Text>
          <MutedText numberOfLines={1} style={styles.detail}>
            {place.detail}
          </MutedText>
        </View>
        <LangSwitcher compact />
      </View>
      <Text role="heading" style={[styles.title, isLowGate(height) && styles.low]}>
        {props.title}
      </Text>
      {props.lead && <SubText style={styles.lead}>{props.lead}</SubText>}
      {props.children}
    </PadScrollView>
  );
}

/**
 * The back button is 44 wide round an icon of 22, which leaves 11 on either side; its margin of
 * -11 brings the arrow itself level with the title's edge.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingHorizontal: 24 },
  head: { height: 56, flexDirection: 'row', alignItems: 'center', gap: 10 },
  back: { width: 44, height: 44, marginLeft: -11, alignItems: 'center', justifyContent: 'center' },
  place: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  detail: { fontSize: 12.5, lineHeight: 16 },
  title: {
    marginTop: 20,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  low: { marginTop: 8 },
  lead: { marginTop: 4, fontSize: 15, lineHeight: 21 },
});

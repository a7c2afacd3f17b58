/*
 * Draws the top row of a sheet: an optional back button, icon and lead, then the titles, then an
 * optional right-hand part and close button. The two buttons depend on their handlers alone, so
 * leaving out onBack or onClose removes the button with it. The titles take the width that the
 * others leave and are cut after two lines unless the caller sets another number.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I, type IconComponent } from '../icons/I';
import { Press } from '../Press';
import { SHORT_PHONE } from '../phone/gridLayout';
import { useIsPhone } from '../phone/useIsPhone';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { ModalCloseButton } from './ModalCloseButton';

export function SheetHeader(props: {
  title: string;
  titleLines?: number;
  /**
   * An empty string draws no second line, just as leaving it out does.
   */
  subtitle?: string;
  subtitleLines?: number;
  icon?: IconComponent;
  iconTone?: 'gold' | 'rose';
  /** Before the title, such as a picture. */
  lead?: ReactNode;
  headerRight?: ReactNode;
  onClose?: () => void;
  onBack?: () => void;
  /**
   * Space at the left and right edge. Back and close each reach 12 into it through a negative
   * margin.
   */
  margin: number;
}) {
  const theme = useThemeOnly();
  const t = useT();
  // What is below needs the room.
  const isPhone = useIsPhone();
  // The window hook stands left of the && so that it runs at each render. A low header saves 22 in
  // padding: with one title line it is 58 high instead of 80.
  const isLow = useWindowDimensions().height < SHORT_PHONE && isPhone;
  const { icon: Icon, iconTone } = props;
  // Stays undefined without an iconTone; the icon then falls back to the brand colours.
  const tone = iconTone && { gold: theme.tonesGold, rose: theme.tonesRose }[iconTone];
  return (
    <View style={[styles.header, isLow && styles.low, { paddingHorizontal: props.margin }]}>
      {props.onBack ? (
        <Press label={t('common.back')} onPress={props.onBack} style={styles.back}>
          <I.ArrowL />
        </Press>
      ) : null}
      {Icon ? (
        <View style={[styles.icon, { backgroundColor: tone?.bg ?? theme.brandTint }]}>
          <Icon color={tone?.fg ?? theme.brandText} />
        </View>
      ) : null}
      {props.lead}
      <View style={styles.titles}>
        <Text role="heading" numberOfLines={props.titleLines ?? 2} style={styles.title}>
          {props.title}
        </Text>
        {props.subtitle ? (
          <MutedText numberOfLines={props.subtitleLines ?? 2} style={styles.subtitle}>
            {props.subtitle}
          </MutedText>
        ) : null}
      </View>
      {props.headerRight}
      {props.onClose ? (
        // The drawing, not its touch area, meets the margin.
        <ModalCloseButton
          accessibilityLabel={t('common.close')}
          onPress={props.onClose}
          style={styles.close}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', gap: 12, paddingTop: 20, paddingBottom: 16 },
  low: { paddingTop: 8, paddingBottom: 6 },
  icon: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  // As high as the icon and the close button, so that a lone title stands in the middle beside them.
  titles: { flex: 1, gap: 2, minHeight: 44, justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  subtitle: { fontSize: 14, lineHeight: 20 },
  close: { marginRight: -12 },
  back: { width: 44, height: 44, marginLeft: -12, alignItems: 'center', justifyContent: 'center' },
});

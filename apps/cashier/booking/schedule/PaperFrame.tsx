/*
 * Lays out one paper as a column: a head with the way back and the title, a strip that stays above
 * the rest, the caller's children and a foot. It keeps no state of its own, and what going back
 * means is left to the caller's onBack. When the screen is cramped, head and strip are left out,
 * so that the children and the foot keep the room.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useWayBack } from '../../kit/settings/subPage';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What stands on the paper beside the day: the way back, a name, and the buttons at its foot. */
export function PaperFrame(props: {
  title: string;
  sub?: string | undefined;
  onBack: () => void;
  foot?: ReactNode;
  /** Stays in sight above the rest. */
  top?: ReactNode;
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const isCramped = useIsCramped();
  // The button below and this hook get the same onBack, so both ways back end alike. It stands
  // outside the cramped branch because hooks must run on each render.
  useWayBack('jadwal', props.onBack, isPhone);
  return (
    <View style={[styles.paper, isCramped && styles.cramped]}>
      {!isCramped && (
        <>
          <View style={styles.head}>
            <Press testID="bk-paper-back" label={t('common.back')} onPress={props.onBack} style={styles.back}>
              {isPhone ? <I.ArrowL size={22} /> : <I.ChevronL size={22} color={theme.textSub} />}
            </Press>
            <View style={styles.names}>
              <Text role="heading" aria-level={1} numberOfLines={2} style={styles.title}>
                {props.title}
              </Text>
              {props.sub && <MutedText style={styles.sub}>{props.sub}</MutedText>}
            </View>
          </View>
          {props.top && <View style={styles.top}>{props.top}</View>}
        </>
      )}
      {props.children}
      {props.foot && <View style={styles.foot}>{props.foot}</View>}
    </View>
  );
}

/**
 * With minHeight 0 the paper can become lower than its content, so a ScrollView among the children
 * scrolls and doesn't push the foot out. The back button leaves 11 points on each side of its 22
 * point icon; the margin of -12 takes them back, so the icon lines up with the text below.
 */
const styles = StyleSheet.create({
  paper: { flex: 1, minHeight: 0 },
  cramped: { paddingTop: 8 },
  head: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 4, paddingBottom: 8 },
  back: { width: 44, height: 44, marginLeft: -12, alignItems: 'center', justifyContent: 'center' },
  names: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  top: { paddingBottom: 12 },
  foot: { gap: 8, paddingTop: 8 },
});

/*
 * A small press that shows the time the figures were saved and asks for newer ones. Its spoken
 * label joins the word for refreshing with that time, since the icon alone says nothing to a
 * screen reader.
 */
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { fmtWall } from '../kit/format/clock';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { SubText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** When the figures came from the server, and the way to newer ones. */
export function FreshAt(props: { savedAt: number; offsetMin: number; onRefresh: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // The offset comes from the caller, so the time reads by that clock and not by the device's own.
  const time = fmtWall(props.savedAt, props.offsetMin, useLocale());
  return (
    <Press
      label={`${t('reports.refresh')}, ${time}`}
      onPress={props.onRefresh}
      reach={10}
      style={styles.fresh}
    >
      <SubText style={styles.time}>{time}</SubText>
      <I.Refresh size={16} color={theme.textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  fresh: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 28 },
  time: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});

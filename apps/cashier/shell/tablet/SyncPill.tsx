import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { SyncPillView } from '../sync/syncView';
import { SYNC_PILL_METRICS } from './barMetrics';

/** Calm and without a fill while all is sent. */
export function SyncPill(props: { view: SyncPillView; compact: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { kind, tone, action, ...view } = props.view;
  const { bg, fg } = { rose: theme.tonesRose, gold: theme.tonesGold, green: theme.tonesGreen }[tone];
  const calm = kind === 'dot';
  const ink = calm ? theme.textMuted : fg;
  const Icon = calm || tone === 'green' ? I.CloudCheck : tone === 'rose' ? I.AlertTri : I.Cloud;
  return (
    <Press
      label={t(view.a11yKey, view.a11yVars)}
      busy={action === 'none'}
      onPress={props.onPress}
      style={[styles.pill, !calm && { backgroundColor: bg }]}
    >
      <View>
        <Icon size={SYNC_PILL_METRICS.icon} color={ink} />
      </View>
      {!props.compact && (
        <Text numberOfLines={1} style={[styles.label, { color: ink }, !calm && styles.strong]}>
          {t(view.labelKey, view.labelVars)}
        </Text>
      )}
    </Press>
  );
}

const { border, fontSize, gap, padX, textMax } = SYNC_PILL_METRICS;

const styles = StyleSheet.create({
  pill: {
    height: 44,
    minWidth: 44,
    borderRadius: 14,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap,
    paddingHorizontal: padX + border,
  },
  label: { fontSize, lineHeight: 18, maxWidth: textMax },
  strong: { fontWeight: '600' },
});

/*
 * Fills the board when there is nothing to list. If the whole board is empty and the outlet's
 * settings mean that paid orders would reach no kitchen, it explains this and offers whoever may
 * manage the outlet a button to turn the kitchen display on. Otherwise it shows a plain message,
 * which is shorter under a filter.
 */
import { StyleSheet, View } from 'react-native';
import { patchOutlet } from '../api/outlet/outlets';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { isKitchenConnected } from '../printer/kitchenConnected';
import { useCan } from '../session/permissions/useCan';

export function BoardEmpty({ filtered = false }: { filtered?: boolean }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  const { attempt, busy, problem } = useAttempt();
  const outlet = useTillOutlet();
  const mayChange = useCan('settings.outlet.manage');
  // Whoever has paid is off the list of bills: without a kitchen's printer or display nobody reads what to make. Where
  // nobody has said when guests pay, some pay at once.
  const isBlind =
    !filtered &&
    outlet &&
    (outlet.pay_mode || outlet.pay_mode_suggested) !== 'order_first' &&
    !outlet.uses_kds &&
    !isKitchenConnected(outlet);
  // An outlet is certain here, because isBlind can't be truthy without one. A set pay_mode wins
  // over the suggested one; with neither set, the outlet still counts as one where guests may pay
  // at once.
  if (isBlind)
    return (
      <View style={styles.empty}>
        <I.Send size={32} color={textMuted} />
        <Text style={styles.title}>{t('orders.board.paidFirst')}</Text>
        {mayChange && (
          <GhostButton
            disabled={busy}
            onPress={() => void attempt(() => patchOutlet(outlet.id, { uses_kds: true }))}
          >
            {t('orders.board.showKitchen')}
          </GhostButton>
        )}
        {problem && <Text role="alert">{problem}</Text>}
      </View>
    );
  // Also reached while the outlet isn't known, so the warning doesn't appear on a guess.
  return (
    <View style={styles.empty}>
      <I.Send size={32} color={textMuted} />
      <Text style={styles.title}>{t(filtered ? 'orders.board.colEmpty' : 'orders.board.empty')}</Text>
      {!filtered && <MutedText style={styles.hint}>{t('orders.board.emptyHint')}</MutedText>}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: 8, paddingTop: 96, paddingHorizontal: 24 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  hint: { maxWidth: 320, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});

import { StyleSheet } from 'react-native';
import { postRentalPlayerMove } from '../../../api/rental/rentalSessions';
import { peekCachedTables } from '../../../api/tables/tables';
import { useT } from '../../../i18n/I18nProvider';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { isOpenTable } from '../../session/openTable';
import { isLive } from '../../session/reading';
import { useRentalView } from '../../session/useRentalBoard';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame, PartLabel } from '../PageFrame';
import { usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { PickedPlayer, UnitPageProps } from './unitContext';

/** One player goes on elsewhere, with the bill they have. */
export function MovePlayerPage({ outletId, tableId, code, codeOf, config, session }: UnitPageProps) {
  const t = useT();
  const theme = useThemeOnly();
  const [{ player }] = usePageDraft<{ player: PickedPlayer | null }>({ player: null });
  const { error, isBusy, run } = useCorrection(outletId);
  const { sessions } = useRentalView(outletId);
  if (!player) return null;

  const others = sessions.filter((other) => other.id !== session.id && isOpenTable(other) && isLive(other));
  const units = new Set(config.units.map(({ table_id }) => table_id));
  const tables = (peekCachedTables(outletId) ?? []).filter(({ id }) => !units.has(id));
  const go = (target: { table_id: string } | { new_bon: true }, to: string) =>
    void run(
      'rental.session.move',
      t('rental.player.movedTpl', { name: player.label, to }),
      (client_event_id) => postRentalPlayerMove(session.id, player.id, { client_event_id, target }),
      t('rental.player.movedTpl', { name: player.label, to }),
    );
  const row = (id: string, to: string) => (
    <ChoiceRow
      key={id}
      testID={`player-to-${to}`}
      title={to}
      disabled={isBusy}
      onPress={() => go({ table_id: id }, to)}
    />
  );
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.player.moveTpl', { name: player.label })}
      error={error}
    >
      <Text style={[styles.sub, { color: theme.textMuted }]}>{t('rental.player.moveSub')}</Text>
      <ChoiceRow
        testID="player-to-bill"
        title={t('rental.player.ownBill')}
        disabled={isBusy}
        onPress={() => go({ new_bon: true }, t('rental.player.ownBill'))}
      />
      {others.length > 0 && <PartLabel>{t('rental.player.toPlay')}</PartLabel>}
      {others.map(({ table_id }) => row(table_id, codeOf(table_id)))}
      {tables.length > 0 && <PartLabel>{t('rental.player.toSit')}</PartLabel>}
      {tables.map((table) => row(table.id, table.code))}
    </PageFrame>
  );
}

const styles = StyleSheet.create({ sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' } });

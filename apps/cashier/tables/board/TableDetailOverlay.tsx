import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../../api/bills/tabsView';
import { clockNow } from '../../api/http/serverClock';
import { BillRow } from '../../bills/BillRow';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { useRights } from '../../session/permissions/useCan';
import { offeredActions, type TableAction } from '../actions/actions';
import { useAreaName } from '../areas/useBoardAreas';
import { bookingNote } from '../states/bookingNote';
import { pickerTablePickable } from '../states/pickerStatus';
import { tableNeedsCleaning } from '../states/tableStatus';
import { ActionRow, ActionTile } from './ActionButtons';
import { BillAtTable } from './BillAtTable';
import { SeatedGuests } from './SeatedGuests';
import { useCleaning } from './useCleaning';
import { type BoardTable, isKept } from './useTablesBoard';

/** Who sits at a table, and what can be done there. */
export function TableDetailOverlay(props: {
  place: BoardTable;
  tables: readonly BoardTable[];
  onStart: () => void;
  onResume: (bill: ActiveTab) => void;
  /** Who had booked is there. */
  onSeat: () => void;
  onAction: (action: TableAction) => void;
  onClose: () => void;
}) {
  const t = useT();
  const may = useRights();
  const areaName = useAreaName();
  const locale = useLocale();
  const { place, tables, onStart, onResume, onAction, onClose } = props;
  const { table, status, bills, booking } = place;
  const isDirty = tableNeedsCleaning(table);
  const { flip, isSaving, failure } = useCleaning(table, onClose);
  const [bill] = bills;

  const actions = offeredActions().atTable.filter(
    ({ needs, suits }) => (!needs || may(needs)) && (suits?.(place, tables) ?? true),
  );
  const about = [
    isKept(place) && bookingNote(table, clockNow(), locale),
    areaName(table.area),
    table.seats && t('tables.seatsTpl', { n: table.seats }),
  ];
  const isCleaningFirst = status === 'dirty';
  const isExpected = isKept(place) && !booking?.seated;
  return (
    <ModalSheet
      title={t('sellCart.tableTpl', { code: table.code })}
      subtitle={about.filter(Boolean).join(' · ')}
      width={440}
      onClose={onClose}
    >
      <View style={styles.content}>
        {bill && bills.length === 1 && (
          <>
            <BillAtTable bill={bill} />
            <PrimaryCta label={t('tables.openBill')} onPress={() => onResume(bill)} />
          </>
        )}
        {bills.length > 1 && (
          <View>
            {bills.map((each, at) => (
              <BillRow
                key={each.id}
                bill={each}
                isFirst={at === 0}
                sharesTable
                onPress={() => onResume(each)}
              />
            ))}
          </View>
        )}
        {isCleaningFirst && (
          <>
            <PrimaryCta label={t('tables.markClean')} disabled={isSaving} onPress={flip} />
            {isExpected && <GhostButton onPress={props.onSeat}>{t('tables.bookedAreHere')}</GhostButton>}
            <GhostButton onPress={onStart}>
              {t(isExpected ? 'tables.seatOthers' : 'tables.startOrder')}
            </GhostButton>
          </>
        )}
        {status === 'booking' && (
          <>
            <PrimaryCta
              label={t(booking?.seated ? 'tables.startOrder' : 'tables.bookedAreHere')}
              onPress={props.onSeat}
            />
            {booking?.seated && (
              <SeatedGuests outletId={table.outlet_id} booking={booking} onDone={onClose} />
            )}
            <GhostButton onPress={onStart}>{t('tables.seatOthers')}</GhostButton>
          </>
        )}
        {bills.length === 0 && !isCleaningFirst && status !== 'booking' && pickerTablePickable(status) && (
          <PrimaryCta label={t('tables.startOrder')} onPress={onStart} />
        )}
        <View style={styles.tiles}>
          {actions
            .filter(({ isFrequent }) => isFrequent)
            .map((action) => (
              <ActionTile key={action.id} action={action} onPress={() => onAction(action)} />
            ))}
        </View>
        <ProblemText style={styles.failure}>{failure}</ProblemText>
        <View>
          {!isCleaningFirst && (
            <ActionRow
              icon={I.Broom}
              label={t(isDirty ? 'tables.markClean' : 'tables.markDirty')}
              disabled={isSaving}
              isFirst
              onPress={flip}
            />
          )}
          {actions
            .filter(({ isFrequent }) => !isFrequent)
            .map((action, at) => (
              <ActionRow
                key={action.id}
                icon={action.icon}
                label={t(action.labelKey)}
                isFirst={at === 0 && isCleaningFirst}
                onPress={() => onAction(action)}
              />
            ))}
        </View>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  failure: { fontSize: 14, lineHeight: 20 },
});

/*
 * Offers the actions for the whole board behind one button, and a switch of the table order where
 * the caller supports it. One state value says what is open, so menu and action sheet can't show
 * together: picking an action puts its sheet in the menu's place.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRights } from '../../session/permissions/useCan';
import { type BoardAction, offeredActions } from '../actions/actions';
import { ActionRow } from './ActionButtons';
import type { BoardOrder } from './boardPrefs';

/**
 * The caller holds the order; the menu shows the value that is not set and asks for it.
 */
export interface OrderChoice {
  value: BoardOrder;
  onChange: (order: BoardOrder) => void;
}

/** What concerns all tables. Not drawn for people who may do none of it. */
export function BoardMenu(props: {
  outletId: string;
  tables: readonly FloorTable[];
  /** Where the tables can stand in another order. */
  order?: OrderChoice | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const may = useRights();
  // Null is closed, 'menu' is the list, and a component is the sheet of the picked action.
  const [open, setOpen] = useState<'menu' | BoardAction['Sheet'] | null>(null);
  const close = () => setOpen(null);
  // An action without needs is offered to everybody.
  const actions = offeredActions().onBoard.filter(({ needs }) => !needs || may(needs));
  const { order } = props;
  // Stands after the hooks, which have to run in the same order on each render.
  if (actions.length === 0 && !order) return null;
  const Sheet = open === 'menu' ? null : open;
  return (
    <>
      <IconButton
        icon={I.More}
        label={t('board.more')}
        testID="tables-more"
        onPress={() => setOpen('menu')}
        style={[styles.button, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }]}
      />
      {open === 'menu' && (
        <ModalSheet title={t('board.moreTitle')} width={360} onClose={close}>
          {actions.map((action, at) => (
            <ActionRow
              key={action.id}
              icon={action.icon}
              label={t(action.labelKey)}
              isFirst={at === 0}
              // As a function it would be called, not kept.
              onPress={() => setOpen(() => action.Sheet)}
            />
          ))}
          {order && (
            <ActionRow
              icon={I.Users}
              label={t(order.value === 'plan' ? 'board.more.orderBusyFirst' : 'board.more.orderPlan')}
              isFirst={actions.length === 0}
              onPress={() => {
                // Switches between two values: 'plan' becomes 'busy', and 'busy' becomes 'plan'.
                order.onChange(order.value === 'plan' ? 'busy' : 'plan');
                close();
              }}
            />
          )}
        </ModalSheet>
      )}
      {Sheet && <Sheet outletId={props.outletId} tables={props.tables} onClose={close} />}
    </>
  );
}

const styles = StyleSheet.create({
  button: { flexShrink: 0, borderRadius: 14, borderWidth: 1 },
});

import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useSession } from '../../session/SessionContext';
import { useRunningReport } from '../running/useRunningReport';
import { useShift } from '../ShiftContext';
import { CashMovementSheet } from './CashMovementSheet';
import { CountDrawerSheet } from './CountDrawerSheet';
import { DrawerActions } from './DrawerActions';
import { ExpenseSheet } from './ExpenseSheet';
import { FloatSheet } from './FloatSheet';
import { MovementList } from './MovementList';
import { closeDrawerSheet, dropForgottenForm, useDrawerForm } from './openDrawerSheet';

/** Where `openDrawerSheet` shows its sheets. */
export function DrawerHost() {
  const { shift } = useShift();
  const { staffId } = useSession().session;
  const pairing = useTillPairing();
  // Before it is drawn.
  useState(() => dropForgottenForm(staffId));
  const opened = useDrawerForm(staffId);
  // What was paid elsewhere needs no drawer.
  const outletId = opened?.outletId ?? shift?.outlet_id ?? pairing?.outletId;
  if (!opened) return null;
  const { sheet, clientEventId: key } = opened;
  const close = () => closeDrawerSheet(opened);
  if (sheet === 'expense') {
    return outletId && <ExpenseSheet key={key} opened={opened} outletId={outletId} onClose={close} />;
  }
  if (!shift) return null;
  if (sheet === 'all') return <Overview shift={shift} onClose={close} />;
  if (sheet === 'count') return <CountDrawerSheet key={key} opened={opened} shift={shift} onClose={close} />;
  if (sheet === 'float') return <FloatSheet key={key} opened={opened} shift={shift} onClose={close} />;
  return <CashMovementSheet key={key} opened={opened} type={sheet} shift={shift} onClose={close} />;
}

function Overview({ shift, onClose }: { shift: Shift; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { report } = useRunningReport(shift);
  return (
    <ModalSheet title={t('userMenu.till')} width={640} padBody={false} onClose={onClose}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <DrawerActions />
        <MovementList shift={shift} isRunning commissionPaid={report?.staff_payout_cash_minor} />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ tray: { padding: 16, gap: 16 } });

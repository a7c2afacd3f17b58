import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useShift } from '../ShiftContext';
import { CashMovementSheet } from './CashMovementSheet';
import { DrawerActions } from './DrawerActions';
import { ExpenseSheet } from './ExpenseSheet';
import { MovementList } from './MovementList';
import { closeDrawerSheet, useDrawerSheet } from './openDrawerSheet';

/** Where `openDrawerSheet` shows its sheets. */
export function DrawerHost() {
  const { shift } = useShift();
  const sheet = useDrawerSheet();
  const pairing = useTillPairing();
  // Whoever comes in next has not asked for it.
  useEffect(() => closeDrawerSheet, []);
  // What was paid elsewhere needs no drawer.
  const outletId = shift?.outlet_id ?? pairing?.outletId;
  if (sheet === 'expense' && outletId) return <ExpenseSheet outletId={outletId} onClose={closeDrawerSheet} />;
  if (!shift || !sheet || sheet === 'expense') return null;
  if (sheet === 'all') return <Overview shift={shift} />;
  return <CashMovementSheet key={sheet} type={sheet} shift={shift} onClose={closeDrawerSheet} />;
}

function Overview({ shift }: { shift: Shift }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <ModalSheet open title={t('userMenu.till')} width={640} padBody={false} onClose={closeDrawerSheet}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <DrawerActions />
        <MovementList shift={shift} />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ tray: { padding: 16, gap: 16 } });

import { useState } from 'react';
import { KitchenPrinting } from '../kitchen/KitchenPrinting';
import { PrintNotices } from '../printer/PrintNotices';
import { AskedManager } from '../session/approval/AskedManager';
import { useSession } from '../session/SessionContext';
import { startView } from '../shell/currentView';
import { DrawerHost } from '../shift/movements/DrawerHost';
import { ShiftGate } from '../shift/ShiftGate';
import { TableMode } from '../tableMode/TableMode';
import { TillShell } from './TillShell';

/** What a person reaches with their PIN. */
export function Till() {
  const { staffId } = useSession().session;
  // Before anything is drawn.
  useState(() => startView(staffId));
  return (
    <>
      <ShiftGate>
        <TillShell />
        <DrawerHost />
      </ShiftGate>
      <TableMode />
      <AskedManager />
      <PrintNotices />
      <KitchenPrinting />
    </>
  );
}

import { KitchenPrinting } from '../kitchen/KitchenPrinting';
import { PrintNotices } from '../printer/PrintNotices';
import { AskedManager } from '../session/approval/AskedManager';
import { DrawerHost } from '../shift/movements/DrawerHost';
import { ShiftGate } from '../shift/ShiftGate';
import { CafeTill } from './CafeTill';

/** What a person reaches with their PIN. */
export const Till = () => (
  <>
    <ShiftGate>
      <CafeTill />
      <DrawerHost />
    </ShiftGate>
    <AskedManager />
    <PrintNotices />
    <KitchenPrinting />
  </>
);

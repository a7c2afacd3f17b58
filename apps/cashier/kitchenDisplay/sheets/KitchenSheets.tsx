/*
 * Shows the one sheet that lies over the kitchen board, picked by the `sheet` value the caller
 * holds. Nothing is stored here: opening, switching and closing go through `onSheet`, so one sheet
 * replaces another and they don't stack. The menu leads on to the served, cleanup, all-day and
 * print sheets, and the health sheet can lead to printing as well. What they show comes from the
 * view, the moves and the printing state handed in.
 */
import { useMinutesAhead } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { AllDayRows } from '../board/AllDayPanel';
import type { allDayCounts } from '../board/allDay';
import type { BoardView } from '../board/KitchenCards';
import type { KitchenBoard } from '../kitchenBoard';
import { KitchenPrintOwnerSheet } from '../printing/KitchenPrintOwnerSheet';
import type { Printing } from '../printing/usePrinting';
import type { useKitchenMoves } from '../useKitchenMoves';
import { KitchenCleanupSheet } from './KitchenCleanupSheet';
import { KitchenHealthSheet } from './KitchenHealthSheet';
import { KitchenMenu } from './KitchenMenu';
import { KitchenRiwayatSheet } from './KitchenRiwayatSheet';
import { PrintSheet } from './PrintSheet';

export type KitchenSheet = 'menu' | 'served' | 'cleanup' | 'health' | 'allDay' | 'print';

interface KitchenSheetsProps {
  sheet: KitchenSheet | null;
  onSheet: (sheet: KitchenSheet | null) => void;
  board: KitchenBoard;
  view: BoardView;
  moves: ReturnType<typeof useKitchenMoves>;
  printing: Printing;
  narrow: boolean;
  dishes: ReturnType<typeof allDayCounts>;
  dish: string | null;
  onDish: (key: string) => void;
  onExit: () => void;
}

/** What lies over the board, one at a time. */
export function KitchenSheets(props: KitchenSheetsProps) {
  const { sheet, onSheet, view, printing } = props;
  const { device } = view.state;
  // The question of who prints waits until no sheet is open. A yes leads straight to the print
  // sheet, where the choice is made.
  if (sheet === null)
    return printing.isAsked ? <KitchenPrintOwnerSheet onYes={() => onSheet('print')} /> : null;
  const close = () => onSheet(null);
  // Each name in KitchenSheet has its case. A new name without one would run off the end, and
  // nothing would show.
  switch (sheet) {
    case 'menu':
      return <Menu {...props} />;
    case 'print':
      // Until the device is known there are no stations to offer, and only an explicit true counts
      // as printed elsewhere.
      return (
        <PrintSheet
          stations={device?.kitchen_stations ?? []}
          isElsewhere={device?.is_printed_elsewhere === true}
          onClose={close}
        />
      );
    case 'served':
      return (
        <KitchenRiwayatSheet
          outletId={props.board.outletId}
          station={view.station}
          now={view.now.server}
          onRestore={props.moves.restore}
          onClose={close}
        />
      );
    case 'cleanup':
      // These rounds come from all stations, whatever station the board is showing.
      return (
        <KitchenCleanupSheet
          rounds={view.forgotten}
          now={view.now.server}
          onServe={props.moves.clear}
          onClose={close}
        />
      );
    case 'allDay':
      return <AllDay {...props} />;
    case 'health':
      return <Health {...props} />;
  }
}

/**
 * Undefined, not an idle handler, when the kitchen doesn't print: the menu and the health sheet
 * then get no way to the print sheet.
 */
const toPrinting = ({ printing, onSheet }: KitchenSheetsProps) =>
  printing.isPrintedInKitchen ? () => onSheet('print') : undefined;

/**
 * A component of its own because it calls a hook, which can't stand inside one case of the switch
 * above.
 */
function Menu(props: KitchenSheetsProps) {
  const { view, onSheet } = props;
  return (
    <KitchenMenu
      outletName={view.state.device?.outlet_name ?? ''}
      shortcuts={props.narrow ? { allDay: () => onSheet('allDay'), served: () => onSheet('served') } : null}
      forgotten={view.forgotten.length}
      minutesOff={useMinutesAhead()}
      onCleanup={() => onSheet('cleanup')}
      onPrint={toPrinting(props)}
      onExit={() => {
        // The sheet is cleared first, then the caller leaves the display.
        onSheet(null);
        props.onExit();
      }}
      onClose={() => onSheet(null)}
    />
  );
}

function AllDay({ dishes, dish, onDish, onSheet }: KitchenSheetsProps) {
  const t = useT();
  return (
    <ModalSheet title={t('kitchenMode.allDay.title')} onClose={() => onSheet(null)}>
      <AllDayRows
        rows={dishes}
        chosen={dish}
        onChoose={(key) => {
          onDish(key);
          onSheet(null);
        }}
      />
    </ModalSheet>
  );
}

function Health(props: KitchenSheetsProps) {
  // Null until the first good answer. Both times are the tablet's own: last answer at 60,000 and
  // now 65,000 gives 5 seconds.
  const { sync, state, now } = props.view;
  return (
    <KitchenHealthSheet
      sync={sync}
      seconds={state.lastOkAt === null ? null : (now.local - state.lastOkAt) / 1000}
      minutesOff={useMinutesAhead()}
      printing={props.printing}
      onPrint={toPrinting(props)}
      onClose={() => props.onSheet(null)}
    />
  );
}

/*
 * Shows the one sheet that is being asked for about an order, or the menu that leads to the
 * others. Which sheet it is lives with the caller: every step from one sheet to another goes out
 * through onAsk and comes back as a new asked. Sheets that change what the customer should know go
 * on to the message sheet with their news, and the contact is then built around that news.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { preorderBoard } from '../api/preorder/board';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import type { useWords } from '../titipan/board/useWords';
import { ReturnSheet } from '../titipan/endings/ReturnSheet';
import { ContactSheet } from '../titipan/handover/ContactSheet';
import { PayAheadSheet } from '../titipan/handover/PayAheadSheet';
import { type News, preorderContact } from './board/contact';
import type { Preorder } from './board/preorder';
import type { PreorderActs } from './board/preorderSections';
import { DateSheet } from './changes/DateSheet';
import { OwnPieceSheet } from './changes/OwnPieceSheet';
import { SplitSheet } from './changes/SplitSheet';
import { SwapSheet } from './changes/SwapSheet';
import { CancelSheet } from './endings/CancelSheet';
import { ForfeitSheet } from './endings/ForfeitSheet';
import { UnavailableSheet } from './endings/UnavailableSheet';
import { PreorderMenu, type PreorderSheet } from './PreorderMenu';
import { NotaSheet } from './papers/NotaSheet';
import { printAfterDeposit } from './papers/printNotas';

/**
 * Holds the order's id and not its row, so the caller can look up the newest row on each render
 * while the sheet stays open.
 */
export type Asked = {
  sheet: 'menu' | 'return' | PreorderSheet;
  id: string;
  /** What the customer is told of first. */
  news?: News;
  /** What goes back for goods that have left a moment ago: the board may not know of it yet. */
  back?: number;
};

/** The menu of one order, and what it leads to. */
export function PreorderSheets(props: {
  outlet: Outlet;
  asked: Asked;
  preorder: Preorder;
  all: readonly Preorder[];
  words: ReturnType<typeof useWords>;
  acts: PreorderActs;
  onAsk: (sheet: Asked['sheet'], news?: News) => void;
  onClose: () => void;
  onGone: () => void;
  onChoose: (orderId: string) => void;
  onSplit: (orderId: string) => void;
}) {
  const { preorder, all, words, onAsk, onClose, onGone } = props;
  const about = { preorder, words, onClose };
  const { outlet } = props;
  // Worked out before the switch because two branches need it: the message sheet shows it, and the
  // menu offers "tell" only when it isn't null.
  const contact = preorderContact(preorder, all, outlet, words, props.asked.news);
  const tell = (news: News) => onAsk('tell', news);
  // A hook has to run on every render, so this stays above the switch although only the pay sheet
  // uses the settings.
  const settings = useTitipanSettings(outlet.id);
  switch (props.asked.sheet) {
    case 'date':
      return <DateSheet {...about} onTell={tell} />;
    case 'swap':
      return <SwapSheet {...about} />;
    case 'piece':
      return <OwnPieceSheet {...about} />;
    case 'cancel':
      return <CancelSheet {...about} outlet={outlet} onGone={onGone} />;
    case 'forfeit':
      return <ForfeitSheet {...about} onGone={onGone} />;
    case 'unavailable':
      return <UnavailableSheet {...about} onTell={tell} />;
    case 'nota':
      return <NotaSheet preorder={preorder} all={all} outlet={outlet} onClose={onClose} />;
    case 'tell':
      return contact && <ContactSheet contact={contact} name={preorder.customer_name} onClose={onClose} />;
    case 'split':
      return (
        <SplitSheet
          {...about}
          onSplit={(id) => {
            // The sheet goes first, then the board is told which order to open, by the id that
            // SplitSheet hands over.
            onClose();
            props.onSplit(id);
          }}
        />
      );
    case 'pay':
      return (
        <PayAheadSheet
          goods={preorder}
          settings={settings}
          cashStep={preorder.rounding_step}
          onPaid={(amount) => {
            // The refresh isn't awaited, so printing doesn't wait for the network. The printout
            // therefore gets the row as this render knew it, with the amount just paid beside it.
            void preorderBoard.refresh(preorder.outlet_id);
            printAfterDeposit(preorder, amount, props.all);
          }}
          onClose={onClose}
        />
      );
    case 'return':
      return <ReturnSheet goods={preorder} back={props.asked.back} words={words} onClose={onClose} />;
    // Only 'menu' is left here. A new member of PreorderSheet without its own case would show the
    // menu again instead of a sheet.
    default:
      return (
        <PreorderMenu
          {...about}
          acts={props.acts}
          canTell={contact !== null}
          onAsk={onAsk}
          onChoose={props.onChoose}
        />
      );
  }
}

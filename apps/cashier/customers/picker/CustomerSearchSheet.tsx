/*
 * Puts the customer picker into a modal sheet with a title, and an optional subtitle and note. It
 * keeps no state: the caller holds whether it is open.
 */
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { CustomerPicker, type CustomerPickerProps } from './CustomerPicker';

interface CustomerSearchSheetProps
  extends Pick<
    CustomerPickerProps,
    'current' | 'guess' | 'hidePoints' | 'onPick' | 'above' | 'below' | 'nameIsEnough'
  > {
  open: boolean;
  title?: string;
  subtitle?: string;
  footerNote?: string;
  onClose: () => void;
}

/** Asks to whom something belongs. Whoever opens it closes it once somebody was picked. */
export function CustomerSearchSheet(props: CustomerSearchSheetProps) {
  // Whatever isn't taken out here goes on to the picker, so a prop meant for the sheet alone has
  // to be named in this line.
  const { open, title, subtitle, footerNote, onClose, ...picker } = props;
  const t = useT();
  return (
    <ModalSheet open={open} title={title ?? t('customerSearch.title')} subtitle={subtitle} onClose={onClose}>
      <CustomerPicker {...picker} />
      {footerNote && <Note>{footerNote}</Note>}
    </ModalSheet>
  );
}

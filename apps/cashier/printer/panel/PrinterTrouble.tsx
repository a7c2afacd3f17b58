import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { printerProblemText } from '../printerErrors';

/** Why the last slip failed, and what to do. */
export function PrinterTrouble({ error }: { error: string }) {
  const { title, advice } = printerProblemText(error, useT());
  const words = `${title}. ${advice}`;
  return <Note tone="danger">{words}</Note>;
}

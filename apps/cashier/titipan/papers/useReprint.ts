import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { ReprintOutcome } from '../../printer/receiptReprintGuard';
import { printsBagLabels } from '../intake/refField';
import { reprintNota } from './printNota';

/** The customer's paper once more, as the order is now. */
export const useReprint = (outlet: Outlet, settings: TitipanSettings | null) =>
  useReprintBy((row) => reprintNota(row, { outlet, settings }, { labels: printsBagLabels(settings) }));

/** Tells what became of it. */
export function useReprintBy(print: (row: TitipanRow) => Promise<ReprintOutcome>) {
  const t = useT();
  const toast = useToast();
  return async (row: TitipanRow): Promise<void> => {
    const nota = shortNota(row.nota_number);
    const outcome = await print(row);
    if (outcome === 'still_printing') toast.show(t('titipanPrinted.reprintBusy', { nota }));
    if (outcome === 'queued') toast.show(t('titipanPrinted.reprintQueued', { nota }), { tone: 'success' });
  };
}

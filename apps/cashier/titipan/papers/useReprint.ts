import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { printsBagLabels } from '../intake/refField';
import { reprintNota } from './printNota';

/** The customer's paper once more, as the order is now. */
export function useReprint(outlet: Outlet, settings: TitipanSettings | null) {
  const t = useT();
  const toast = useToast();
  return async (row: TitipanRow): Promise<void> => {
    const nota = shortNota(row.nota_number);
    const outcome = await reprintNota(row, { outlet, settings }, { labels: printsBagLabels(settings) });
    if (outcome === 'still_printing') toast.show(t('titipanPrinted.reprintBusy', { nota }));
    if (outcome === 'queued') toast.show(t('titipanPrinted.reprintQueued', { nota }), { tone: 'success' });
  };
}

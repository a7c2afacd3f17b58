/*
 * Ties the rental setup to the outlet of this till and draws nothing while there is none. On
 * completion it shows the toast, leaves through the caller's onExit and only then opens the view
 * 'meja'.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { openView } from '../../shell/currentView';
import { RentalSetupWizard } from './RentalSetupWizard';

/** The setup for the outlet at which this till stands. */
export function RentalSetupHost({ config, onExit }: { config: RentalConfig | null; onExit: () => void }) {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  if (!outlet) return null;
  return (
    <RentalSetupWizard
      outlet={outlet}
      config={config}
      onExit={onExit}
      onDone={() => {
        toast.show(t('rental.setup.toastDone'));
        onExit();
        openView('meja');
      }}
    />
  );
}

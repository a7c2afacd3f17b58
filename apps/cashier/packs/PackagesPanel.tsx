import { fetchPaketSettings, patchPaketSettings } from '../api/packs/packages';
import { I } from '../kit/icons/I';
import { RulesPanel } from '../kit/settings/RulesPanel';

/** How an outlet sells sessions that are paid ahead. */
export const PackagesPanel = () => (
  <RulesPanel
    prefix="paketSesi.set"
    fetch={fetchPaketSettings}
    patch={patchPaketSettings}
    cards={[
      {
        icon: I.Layers,
        title: 'selling',
        rules: [
          { field: 'customer_required', type: 'toggle', hasDesc: true },
          {
            field: 'reminder_days_before',
            byWhatsApp: true,
            type: 'count',
            max: 60,
            unit: 'rules.daysBefore',
            none: 'rules.never',
          },
        ],
      },
    ]}
  />
);

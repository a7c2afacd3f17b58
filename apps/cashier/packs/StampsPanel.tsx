import { fetchStampProgram, patchStampProgram } from '../api/packs/stampCards';
import { I } from '../kit/icons/I';
import { RulesPanel } from '../kit/settings/RulesPanel';

/** What a full stamp card is worth, and how long it takes to fill. */
export const StampsPanel = () => (
  <RulesPanel
    prefix="stamp.set"
    fetch={fetchStampProgram}
    patch={(_outletId, change) => patchStampProgram(change)}
    cards={[
      {
        icon: I.Gift,
        title: 'card',
        rules: [
          { field: 'stamps_required', type: 'count', max: 100, unit: 'stamp.set.stamps' },
          { field: 'name', type: 'text', hasDesc: true },
          {
            field: 'reward_cap_minor',
            type: 'count',
            money: true,
            max: 100_000_000,
            unit: 'stamp.set.rupiah',
            none: 'stamp.set.noCap',
          },
          {
            field: 'expiry_months',
            type: 'count',
            max: 60,
            unit: 'stamp.set.months',
            none: 'stamp.set.neverLapse',
          },
        ],
      },
    ]}
  />
);

/*
 * Describes the stamp programme's settings to RulesPanel, which gets the functions to fetch and
 * save them and the list of fields. The qualifying services don't fit a plain field, so they are
 * chosen with chips below the card and saved through the same change function.
 */
import { fetchStampProgram, patchStampProgram } from '../api/packs/stampCards';
import { ItemChips } from '../catalog/ItemChips';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Note } from '../kit/settings/Note';
import { RulesPanel } from '../kit/settings/RulesPanel';
import { useEverywhere } from '../shell/useEverywhere';

/** What a full stamp card is worth, how long it takes to fill, and which services fill it. */
export function StampsPanel() {
  const t = useT();
  // The hook returns a function, called here at once; the note at the top appears only if it gives
  // a text.
  const everywhere = useEverywhere()();
  // An empty list of services means all of them, not none. The outlet's id is dropped on saving,
  // because patchStampProgram takes only the change.
  return (
    <RulesPanel
      prefix="stamp.set"
      fetch={fetchStampProgram}
      patch={(_outletId, change) => patchStampProgram(change)}
      top={() => everywhere && <Note>{everywhere}</Note>}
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
      below={({ qualifying_item_ids: chosen }, change) => (
        <ItemChips
          label={t('stamp.set.services')}
          all={t('stamp.set.services.all')}
          isAll={chosen.length === 0}
          chosen={chosen}
          isOffered={({ kind }) => kind === 'service'}
          onChange={(qualifying_item_ids) => change({ qualifying_item_ids })}
        />
      )}
    />
  );
}

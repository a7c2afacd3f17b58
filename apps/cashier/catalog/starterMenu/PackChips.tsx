import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { TypePicture } from '../../session/signin/setup/TypePicture';
import { packType } from './businessPacks';
import type { StarterMenu } from './useStarterMenu';

/** The own one, and its nearest neighbours. */
const SHOWN = 4;

/** Whose list is shown. A café may sell bread, too. */
export function PackChips({ menu }: { menu: StarterMenu }) {
  const t = useT();
  const { packs, pack, choosePack } = menu;
  const [showsAll, setShowsAll] = useState(false);
  const shown = packs.filter((each, at) => showsAll || at < SHOWN || each === pack);
  if (packs.length < 2) return null;
  return (
    <ChipRow>
      {shown.map((each) => (
        <FilterChip
          key={each.slug}
          label={t(businessTypeLabelKey(packType(each)))}
          picture={<TypePicture type={packType(each)} size={20} />}
          active={each === pack}
          onPress={() => choosePack(each)}
        />
      ))}
      {shown.length < packs.length && (
        <FilterChip
          label={t('starterMenu.morePacksTpl', { count: packs.length - shown.length })}
          active={false}
          onPress={() => setShowsAll(true)}
        />
      )}
    </ChipRow>
  );
}

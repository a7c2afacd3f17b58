import { useCallback } from 'react';
import type { Translate } from '../../../i18n/translate';
import { editorVertical } from '../editorStore';
import { useEditorText } from '../useEditorText';

/** A treatment or a wash has no portions. */
const FOR_SERVICES = [
  'recipe.cost',
  'recipe.yield',
  'recipe.portions',
  'recipe.noneYetHint',
  'recipe.mode.made_to_orderHint',
];

/** In the words of the business. */
export function useRecipeText(): Translate {
  const t = useEditorText();
  return useCallback(
    (key, params) =>
      t(editorVertical() === 'service' && FOR_SERVICES.includes(key) ? `${key}Jasa` : key, params),
    [t],
  );
}

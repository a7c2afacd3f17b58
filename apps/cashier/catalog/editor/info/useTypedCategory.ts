import { useNewCategory } from '../../categories/useNewCategory';
import { changeDraft, useTyped } from '../editorStore';
import { quickCreateCategoryNames } from '../itemNames';

interface TypedCategory {
  name: string;
  en: string;
  zh: string;
}

const NOTHING: TypedCategory = { name: '', en: '', zh: '' };

/** A category of its own for the item. Whoever types its name and goes on to save wants it, too. */
export function useTypedCategory() {
  const [form, setForm] = useTyped<TypedCategory>('category');
  const typed = form ?? NOTHING;
  const { busy, add: make } = useNewCategory((categoryId) => {
    setForm(undefined);
    changeDraft({ categoryId });
  });

  /** Answers whether nothing is left to add. */
  const add = async (): Promise<boolean> => {
    const names = quickCreateCategoryNames(typed.name, typed.en, typed.zh);
    if (names) return make(names);
    if (form) setForm(undefined);
    return true;
  };
  const type = (part: Partial<TypedCategory>) => {
    const next = { ...typed, ...part };
    setForm(Object.values(next).some((text) => text.trim()) ? next : undefined);
  };
  return { typed, type, add, busy };
}

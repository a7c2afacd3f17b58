import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { useTyped } from '../editorStore';
import { type GroupForm, groupForm } from './groupForm';

/** The group of options that is being made or changed. It outlives its sheet: a tablet turns or locks. */
export function useGroupEdit() {
  const [form, setForm] = useTyped<GroupForm>('options');
  const open = (group?: ModifierGroup) => setForm(groupForm(group));
  const change = (part: Partial<GroupForm>) => form && setForm({ ...form, ...part });
  return { form, setForm, open, change, close: () => setForm(undefined) };
}

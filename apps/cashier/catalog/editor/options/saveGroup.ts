import {
  attachModifierGroup,
  createModifier,
  createModifierGroup,
  deleteModifier,
  patchModifier,
  patchModifierGroup,
} from '../../../api/catalog/itemWrites';
import { errorStatus } from '../../../api/http/errors';
import { differing, type GroupForm, wantedGroup, wantedOptions } from './groupForm';

/**
 * One write after the other. `keep` gets the form after each that went through, so that a second press goes on where
 * the first has failed.
 */
export async function saveGroup(
  itemId: string,
  form: GroupForm,
  keep: (form: GroupForm) => void,
): Promise<void> {
  let now = form;
  const wanted = wantedGroup(form);
  const options = wantedOptions(form);

  let group = form.group ?? (await createModifierGroup({ ...wanted, client_event_id: form.eventId }));
  const changed = (part: Partial<typeof group>) => {
    group = { ...group, ...part };
    now = { ...now, group };
    keep(now);
  };
  changed({});
  // Also after making it: an answer that was lost may have been to a form with another name.
  const change = differing(wanted, group);
  if (change) {
    await patchModifierGroup(group.id, change);
    changed(change);
  }

  const kept = new Set(form.rows.map(({ id }) => id));
  for (const { id } of form.group?.modifiers ?? []) {
    if (kept.has(id)) continue;
    await deleteModifier(id).catch(ignoreGone);
    changed({ modifiers: group.modifiers.filter((option) => option.id !== id) });
  }
  for (const { row, option } of options) {
    let stored = group.modifiers.find(({ id }) => id === row.id);
    if (!stored) {
      const made = await createModifier(group.id, { ...option, client_event_id: row.key });
      stored = made;
      now = {
        ...now,
        rows: now.rows.map((each) => (each.key === row.key ? { ...each, id: made.id } : each)),
      };
      changed({ modifiers: [...group.modifiers, made] });
    }
    const edit = differing(option, stored);
    if (!edit) continue;
    await patchModifier(stored.id, edit);
    const next = { ...stored, ...edit };
    changed({ modifiers: group.modifiers.map((each) => (each.id === next.id ? next : each)) });
  }

  if (form.isAttached) return;
  await attachModifierGroup(itemId, group.id);
  now = { ...now, isAttached: true };
  keep(now);
}

/** Somebody else, or a press whose answer was lost, has taken it away already. */
function ignoreGone(error: unknown): void {
  if (errorStatus(error) !== 404) throw error;
}

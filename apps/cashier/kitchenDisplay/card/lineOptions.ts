import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';

export interface OptionGroup {
  /** Empty where the option speaks for itself. */
  group: string;
  names: string[];
}

/** Options of one question stand together. "Susu: Susu oat" says milk twice, so such a group isn't named. */
export function groupedOptions(line: Pick<KitchenTicketRow, 'modifiers' | 'modifier_lines'>): OptionGroup[] {
  const options = line.modifier_lines?.length
    ? line.modifier_lines
    : line.modifiers.map((name) => ({ group: '', name }));
  const groups: OptionGroup[] = [];
  for (const { group: asked, name } of options) {
    const says = name.toLowerCase().includes(asked.trim().toLowerCase());
    const group = says ? '' : asked.trim();
    const known = group && groups.find((each) => each.group === group);
    if (known) known.names.push(name);
    else groups.push({ group, names: [name] });
  }
  return groups;
}

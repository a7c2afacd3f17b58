/** Languages such as English have a form for one: "{n} {n:item|items}", "{n:Its|Their} stock stays". */
export const countForms = (template: string, params: Readonly<Record<string, unknown>>): string =>
  template.includes('|')
    ? template.replace(/\{(\w+):([^{}|]*)\|([^{}|]*)\}/g, (_, name: string, one: string, many: string) =>
        String(params[name]) === '1' ? one : many,
      )
    : template;

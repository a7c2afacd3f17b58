/** "+6285700001111" as people read it out: "+62 857-0000-1111". Other texts stay as they are. */
export function formatMemberPhone(phone: string): string {
  const [, head, middle, end] = /^\+62(\d{3})(\d*?)(\d{1,4})$/.exec(phone) ?? [];
  return head ? `+62 ${[head, middle, end].filter(Boolean).join('-')}` : phone;
}

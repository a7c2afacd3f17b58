/** Takes out what may let someone in or name a customer: bearers, addresses, PINs and phone numbers. */
export const scrub = (text: string) =>
  text
    .replace(/\b[\w-]{10,}\.[\w-]{10,}\.[\w-]{5,}\b/g, '[token]')
    .replace(/\b(bearer|token|pin|password|otp)(["']?\s*[:=]?\s*["']?)[^\s"',;}&]+/gi, '$1$2[hidden]')
    .replace(/[^\s@<>"']+@[^\s@<>"']+\.\w+/g, '[mail]')
    // Line numbers of a program stay readable; a PIN has four digits at least.
    .replace(/(^|[^\w.:/-])\+?\d[\d\s-]{2,}\d(?![\w:])/g, '$1[number]');

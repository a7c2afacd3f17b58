/** Lets the device's own camera program take one picture: for pages that may not use the camera themselves. */
export const takePhotoFile: (() => Promise<File | null>) | null = () =>
  new Promise((resolve) => {
    const field = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
    field.setAttribute('capture', 'user');
    field.onchange = () => resolve(field.files?.[0] ?? null);
    field.oncancel = () => resolve(null);
    field.click();
  });

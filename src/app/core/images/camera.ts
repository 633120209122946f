import { Injectable } from '@angular/core';
import { Cancelled } from '../cancelled';

export type PhotoSource = 'camera' | 'library';

export interface Photo {
  dataUrl: string;
  /** The same picture without the heading of its data address. */
  base64String: string;
  /** "jpeg", "png" … */
  format: string;
}

/** What takes pictures on this device; a native shell provides its own. */
@Injectable({ providedIn: 'root', useFactory: () => new BrowserCamera() })
export abstract class Camera {
  /** Rejects with `Cancelled` when the operator takes none. */
  abstract take(source: PhotoSource): Promise<Photo>;
}

/** Asks through a file field, which opens the camera itself on phones and tablets. */
class BrowserCamera extends Camera {
  async take(source: PhotoSource): Promise<Photo> {
    const field = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
    if (source === 'camera') field.setAttribute('capture', 'environment');
    const file = await new Promise<File>((resolve, reject) => {
      field.onchange = () => (field.files?.[0] ? resolve(field.files[0]) : reject(new Cancelled()));
      field.oncancel = () => reject(new Cancelled());
      field.click();
    });
    const dataUrl = await readAsDataUrl(file);
    return {
      dataUrl,
      base64String: dataUrl.slice(dataUrl.indexOf(',') + 1),
      format: file.type.replace('image/', ''),
    };
  }
}

function readAsDataUrl(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

import { useEffect, useState } from 'react';

/** The address of a picture at the service, or a file that was chosen or taken on the device. */
export type Photo = string | File;

/** The same picture, which the service makes smaller before it sends it. */
export function smallPhoto(address: string | undefined, size: number): string | undefined {
  return address && withSides(address, size);
}

/** The same picture as it was taken. */
export function wholePhoto(address: string): string {
  return withSides(address);
}

function withSides(address: string, size?: number): string {
  const [path, query] = address.split('?');
  const parameters = new URLSearchParams(query);
  for (const side of ['width', 'height']) {
    if (size) parameters.set(side, `${size}`);
    else parameters.delete(side);
  }
  return [path, `${parameters}`].filter(Boolean).join('?');
}

/** What an image element takes for it; a file gets its address after the first drawing. */
export function usePhotoAddress(photo: Photo | undefined): string | undefined {
  const [ofFile, setOfFile] = useState<string>();
  useEffect(() => {
    if (!(photo instanceof File)) return;
    const address = URL.createObjectURL(photo);
    setOfFile(address);
    return () => URL.revokeObjectURL(address);
  }, [photo]);
  return photo instanceof File ? ofFile : photo;
}

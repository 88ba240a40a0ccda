import { useEffect, useState } from 'react';
import { Illustration } from '../icons/illustration';
import type { IllustrationName } from '../icons/illustration-names';
import { type Photo, usePhotoAddress } from './photo-address';
import styles from './picture.module.css';

interface PictureProps {
  photo: Photo | undefined;
  /** Shows until the photo is there, and in its place when there is none or it is broken. */
  instead?: IllustrationName;
  /** Shows all of it, where it would else be cut to fill the place. */
  whole?: boolean;
  alt?: string;
  className?: string;
}

/** Pictures that have been shown are at hand: in rows that scroll back they need nothing before them. */
const shownBefore = new Set<string>();

/** Fills its place with a photo, which is fetched when it comes into view. */
export function Picture({
  photo,
  instead = 'ic_image_placeholder',
  whole,
  alt = '',
  className = '',
}: PictureProps) {
  const address = usePhotoAddress(photo);
  const [loaded, setLoaded] = useState<string>();
  const [broken, setBroken] = useState<string>();
  useEffect(() => {
    if (address && broken === address) return askAgain(address, () => setBroken(undefined));
  }, [address, broken]);
  const isThere =
    !!address && broken !== address && (loaded === address || shownBefore.has(address));
  return (
    <span className={`${styles.place} ${className}`} data-whole={whole}>
      {!isThere && <Illustration name={instead} />}
      {address && broken !== address && (
        <img
          key={address}
          src={address}
          alt={alt}
          loading="lazy"
          draggable={false}
          decoding="async"
          data-loaded={isThere || undefined}
          onLoad={() => {
            missing.delete(address);
            if (isThere) return;
            if (photo === address) shownBefore.add(address);
            setLoaded(address);
          }}
          onError={() => setBroken(address)}
        />
      )}
    </span>
  );
}

const FIRST_PAUSE = 500;
const LAST_PAUSE = 4000;
/** Those that aren't there, however often their rows are drawn. */
const missing = new Set<string>();

/**
 * A moment without a line must not leave a page without its photos. They are fetched out of sight,
 * since a browser would mark each try that fails. Gives what ends it.
 */
function askAgain(address: string, onThere: () => void): () => void {
  const image = new Image();
  let pause: number;
  let waiting: number | undefined;
  const wait = () => {
    clearTimeout(waiting);
    if (pause > LAST_PAUSE) return void missing.add(address);
    waiting = window.setTimeout(() => {
      // An iPhone's browser asks for nothing where the address stays the same.
      image.removeAttribute('src');
      image.src = address;
    }, pause);
    pause *= 2;
  };
  const begin = () => {
    pause = FIRST_PAUSE;
    wait();
  };
  image.onload = onThere;
  image.onerror = wait;
  addEventListener('online', begin);
  if (!missing.has(address)) begin();
  return () => {
    image.onerror = null;
    clearTimeout(waiting);
    removeEventListener('online', begin);
  };
}

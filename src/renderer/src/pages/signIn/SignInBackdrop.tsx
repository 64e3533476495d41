import { useState } from 'react';
import backdrop from '../../assets/signIn.webp';

/** The picture behind the sign-in form. It only appears once it has loaded completely, after the form. */
export function SignInBackdrop() {
  const [loaded, setLoaded] = useState(false);
  return (
    <img
      aria-hidden
      src={backdrop}
      alt=""
      decoding="async"
      draggable={false}
      onLoad={() => setLoaded(true)}
      className="pointer-events-none absolute inset-0 size-full object-cover transition-opacity duration-1000"
      style={{ opacity: loaded ? 1 : 0 }}
    />
  );
}

import type { Point } from '../../device/abilities';

/** The box of the map in which leads are looked for. */
export interface Area {
  readonly latitudes: { readonly low: number; readonly high: number };
  readonly longitudes: { readonly low: number; readonly high: number };
}

const metresPerMile = 1609.34;
const earthRadius = 6_371_008.8;
const radians = (degrees: number) => (degrees * Math.PI) / 180;
const degrees = (angle: number) => (angle * 180) / Math.PI;

/** The box that reaches so many miles to each side; null for "everywhere" and without a middle. */
export function areaAround(middle: Point | null, miles: number): Area | null {
  if (!middle || !(miles > 0)) return null;
  const { latitude, longitude } = middle;
  const angle = (miles * metresPerMile) / earthRadius;
  const phi = radians(latitude);
  // Whoever goes straight to the east comes a little nearer to the equator.
  const aside = Math.asin(Math.sin(phi) * Math.cos(angle));
  const across = degrees(
    Math.atan2(Math.sin(angle) * Math.cos(phi), Math.cos(angle) - Math.sin(phi) * Math.sin(aside)),
  );
  return {
    latitudes: { low: latitude - degrees(angle), high: latitude + degrees(angle) },
    longitudes: { low: longitude - across, high: longitude + across },
  };
}

let bring: () => Promise<unknown> = async () => {};
let coming: Promise<unknown> | null = null;

/** How the features come: their routes, the components they name, what they add to each other. */
export function bringFeaturesBy(load: () => Promise<unknown>) {
  bring = load;
  coming = null;
}

/**
 * Settles once the features are there. The first screen does without; whoever looks for something that only they
 * may know asks here. Without a connection it fails, and whoever asks next tries again.
 */
export function features(): Promise<unknown> {
  coming ??= bring().catch((error: unknown) => {
    coming = null;
    throw error;
  });
  return coming;
}

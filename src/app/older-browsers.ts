/** What Safari has learned since 16.4, as far as the application uses it; `index.html` tells those who have an older one. */
if (!('checkVisibility' in Element.prototype))
  Object.assign(Element.prototype, {
    checkVisibility(this: Element) {
      return this.getClientRects().length > 0;
    },
  });

if (!('canParse' in URL))
  Object.assign(URL, {
    canParse(address: string, base?: string) {
      try {
        return !!new URL(address, base);
      } catch {
        return false;
      }
    },
  });

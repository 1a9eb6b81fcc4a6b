document.body.append('Torvek');
export {};

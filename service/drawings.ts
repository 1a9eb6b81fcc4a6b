/**
 * Line drawings by kind of product, on a field of 120 by 120: "body" is shaded, "dark" more so, "thin" lines are
 * edges inside, an "axis" is dashed.
 */
export const drawings: Readonly<Record<string, string>> = {
  bearing:
    '<circle class="body" cx="60" cy="60" r="50"/><circle cx="60" cy="60" r="42.5"/><circle class="body" cx="60" cy="60" r="26.5"/><circle cx="60" cy="60" r="18"/><circle cx="60" cy="25.5" r="7"/><circle cx="82.2" cy="33.6" r="7"/><circle cx="94" cy="54" r="7"/><circle cx="89.9" cy="77.3" r="7"/><circle cx="71.8" cy="92.4" r="7"/><circle cx="48.2" cy="92.4" r="7"/><circle cx="30.1" cy="77.3" r="7"/><circle cx="26" cy="54" r="7"/><circle cx="37.8" cy="33.6" r="7"/><path class="axis" d="M3 60H117M60 3V117"/>',
  block:
    '<path class="body" d="M8 102V90q0-3 3-3h13q4 0 5-5 1-4 1-8V56a30 30 0 0 1 60 0v18q0 4 1 8 1 5 5 5h13q3 0 3 3v12z"/><circle cx="60" cy="57" r="23"/><circle class="body" cx="60" cy="57" r="15.5"/><circle cx="60" cy="57" r="9.5"/><path class="thin" d="M15 87v15M23 87v15M97 87v15M105 87v15M56 26v-6h8v6"/><path class="axis" d="M22 57H98M60 12V108"/>',
  belt: '<path class="body" fill-rule="evenodd" d="M44.7 32.2L98.9 44.4A18 18 0 0 1 98.9 79.6L44.7 91.8A30.5 30.5 0 1 1 44.7 32.2zM43.5 37.6L97.7 49.8A12.5 12.5 0 0 1 97.7 74.2L43.5 86.4A25 25 0 1 1 43.5 37.6z"/><circle class="thin" cx="38" cy="62" r="18"/><circle cx="38" cy="62" r="6.5"/><circle cx="95" cy="62" r="4"/><path class="axis" d="M2 62H117M38 26V98M95 38V86"/>',
  seal: '<path class="body" d="M44 12h24c17 0 30 21 30 48s-13 48-30 48H44"/><ellipse class="body" cx="44" cy="60" rx="29" ry="48"/><ellipse class="thin" cx="44" cy="60" rx="25" ry="42"/><ellipse cx="46" cy="60" rx="17" ry="29"/><ellipse class="thin" cx="48.5" cy="60" rx="14.5" ry="25.5" stroke-dasharray="2 2.5"/><path class="axis" d="M4 60H116"/>',
  motor:
    '<rect x="3" y="58" width="17" height="9"/><path class="body" d="M20 48h6l7-12h54v53H33l-7-12h-6z"/><path class="body" d="M87 36h16q8 0 8 8v37q0 8-8 8H87z"/><path class="thin" d="M35 44H86M35 50.3H86M35 56.6H86M35 62.9H86M35 69.2H86M35 75.5H86M35 81.8H86M33 36v53M93 44v37M98 44v37M103 44v37"/><path class="body" d="M47 36V22h26v14M36 89v9H28v5h66v-5h-8v-9"/><path class="axis" d="M0 62.5H118"/>',
  chain:
    '<g transform="rotate(-32 60 60)"><path class="body" d="M43 47.5A12.5 12.5 0 0 0 43 72.5C50 72.5 52 68.5 60 68.5S70 72.5 77 72.5A12.5 12.5 0 0 0 77 47.5C70 47.5 68 51.5 60 51.5S50 47.5 43 47.5z"/><path class="body" d="M9 46A14 14 0 0 0 9 74C16 74 18 69.5 26 69.5S36 74 43 74A14 14 0 0 0 43 46C36 46 34 50.5 26 50.5S16 46 9 46z"/><path class="body" d="M77 46A14 14 0 0 0 77 74C84 74 86 69.5 94 69.5S104 74 111 74A14 14 0 0 0 111 46C104 46 102 50.5 94 50.5S84 46 77 46z"/><circle cx="9" cy="60" r="6"/><circle class="thin" cx="9" cy="60" r="2.6"/><circle cx="43" cy="60" r="6"/><circle class="thin" cx="43" cy="60" r="2.6"/><circle cx="77" cy="60" r="6"/><circle class="thin" cx="77" cy="60" r="2.6"/><circle cx="111" cy="60" r="6"/><circle class="thin" cx="111" cy="60" r="2.6"/><path class="axis" d="M-10 60H130"/></g>',
  coupling:
    '<path d="M4 52h20v16H4zM96 52h20v16H96z"/><path class="body" d="M22 40h22V27h12v66H44V80H22zM98 40H76V27H64v66h12V80h22z"/><path class="dark" d="M56 31h8v14h-8zM56 53h8v14h-8zM56 75h8v14h-8z"/><path class="thin" d="M44 40v40M76 40v40M33 40v-5M87 40v-5"/><path class="axis" d="M0 60H120"/>',
  gear: '<path class="body" d="M56.1 17.2L57.8 9L62.2 9L63.9 17.2L69.5 18.1L73.6 10.9L77.9 12.2L77 20.5L82 23.1L88.1 17.5L91.8 20.1L88.3 27.7L92.3 31.7L99.9 28.2L102.5 31.9L96.9 38L99.5 43L107.8 42.1L109.1 46.4L101.9 50.5L102.8 56.1L111 57.8L111 62.2L102.8 63.9L101.9 69.5L109.1 73.6L107.8 77.9L99.5 77L96.9 82L102.5 88.1L99.9 91.8L92.3 88.3L88.3 92.3L91.8 99.9L88.1 102.5L82 96.9L77 99.5L77.9 107.8L73.6 109.1L69.5 101.9L63.9 102.8L62.2 111L57.8 111L56.1 102.8L50.5 101.9L46.4 109.1L42.1 107.8L43 99.5L38 96.9L31.9 102.5L28.2 99.9L31.7 92.3L27.7 88.3L20.1 91.8L17.5 88.1L23.1 82L20.5 77L12.2 77.9L10.9 73.6L18.1 69.5L17.2 63.9L9 62.2L9 57.8L17.2 56.1L18.1 50.5L10.9 46.4L12.2 42.1L20.5 43L23.1 38L17.5 31.9L20.1 28.2L27.7 31.7L31.7 27.7L28.2 20.1L31.9 17.5L38 23.1L43 20.5L42.1 12.2L46.4 10.9L50.5 18.1z"/><circle class="thin" cx="60" cy="60" r="36"/><circle cx="60" cy="60" r="21"/><path d="M55 48.3V43h10v5.3A13 13 0 1 1 55 48.3z"/><path class="axis" d="M3 60H117M60 3V117"/>',
  grease:
    '<path class="body" d="M38 40q0-6 6-6h32q6 0 6 6v66H38z"/><path d="M46 34v-8h28v8M54 26l2-14h8l2 14"/><path class="thin" d="M38 50h44M38 94h44"/><path d="M60 58c6 8 9 12 9 17a9 9 0 0 1-18 0c0-5 3-9 9-17z"/><path class="axis" d="M60 4V114"/>',
  tapered: `${mirrored('<path class="body" d="M26 8H94V20L26 28z"/><path d="M34 29L88 23V39L34 42z"/><path class="body" d="M22 44L98 40V50H22z"/>')}<path class="thin" d="M22 50V70M98 50V70"/><path class="axis" d="M8 60H112"/>`,
  needle: `<circle class="body" cx="60" cy="60" r="50"/><circle cx="60" cy="60" r="44"/>${around(20, 38, 'r="4.8"')}<circle cx="60" cy="60" r="32"/><path class="axis" d="M3 60H117M60 3V117"/>`,
  flange:
    '<rect class="body" x="12" y="12" width="96" height="96" rx="16"/><circle cx="60" cy="60" r="37"/><circle class="body" cx="60" cy="60" r="25"/><circle cx="60" cy="60" r="15"/><circle cx="26" cy="26" r="6"/><circle cx="94" cy="26" r="6"/><circle cx="26" cy="94" r="6"/><circle cx="94" cy="94" r="6"/><path class="axis" d="M3 60H117M60 3V117"/>',
  bushing:
    '<path class="body" d="M36 24H84C94 24 101 40 101 60S94 96 84 96H36"/><ellipse class="body" cx="36" cy="60" rx="18" ry="36"/><ellipse cx="37" cy="60" rx="12" ry="25"/><path class="axis" d="M6 60H114"/>',
  timing:
    '<path class="body" fill-rule="evenodd" d="M34 28H86A32 32 0 0 1 86 92H34A32 32 0 0 1 34 28zM34 35H86A25 25 0 0 1 86 85H34A25 25 0 0 1 34 35z"/><path class="teeth" d="M34 38H86A22 22 0 0 1 86 82H34A22 22 0 0 1 34 38z"/><circle cx="34" cy="60" r="15"/><circle cx="86" cy="60" r="15"/><circle cx="34" cy="60" r="5"/><circle cx="86" cy="60" r="5"/><path class="axis" d="M0 60H120"/>',
  sheave:
    '<path class="body" d="M12 46H108V74H12z"/><path class="body" d="M32 10H42L48 28 54 10H66L72 28 78 10H88V110H78L72 92 66 110H54L48 92 42 110H32z"/><path class="thin" d="M48 28V92M72 28V92"/><path class="axis" d="M2 60H118"/>',
  link: '<path class="body" d="M34 34A26 26 0 0 0 34 86C48 86 50 76 60 76S72 86 86 86A26 26 0 0 0 86 34C72 34 70 44 60 44S48 34 34 34z"/><circle cx="34" cy="60" r="12"/><circle class="thin" cx="34" cy="60" r="5"/><circle cx="86" cy="60" r="12"/><circle class="thin" cx="86" cy="60" r="5"/><path class="axis" d="M0 60H120M34 28V92M86 28V92"/>',
  sprocket: `<path class="body" d="${toothed(18, 53, 42, 0.3)}"/><circle class="thin" cx="60" cy="60" r="34"/><circle cx="60" cy="60" r="20"/><circle cx="60" cy="60" r="10"/><path class="axis" d="M3 60H117M60 3V117"/>`,
  spider: `<path class="body" d="${toothed(6, 50, 26, 0.75)}"/><circle cx="60" cy="60" r="13"/><path class="axis" d="M3 60H117M60 3V117"/>`,
  'gear-coupling':
    '<path d="M4 50H26V70H4zM94 50H116V70H94z"/><path class="body" d="M24 36H50V18H59V102H50V84H24z"/><path class="body" d="M96 36H70V18H61V102H70V84H96z"/><path class="dark" d="M45 23H75V29H45zM45 91H75V97H45z"/><path class="thin" d="M34 36V84M86 36V84"/><path class="axis" d="M0 60H120"/>',
  collar:
    '<circle class="body" cx="60" cy="60" r="47"/><circle cx="60" cy="60" r="26"/><path d="M56.5 13.3H63.5V34.3H56.5z"/><path class="dark" d="M32 20H50V28H32z"/><path class="thin" d="M50 22H84M50 26H84"/><path class="axis" d="M3 60H117M60 3V117"/>',
  inverter:
    '<rect class="body" x="26" y="8" width="68" height="104" rx="4"/><rect class="dark" x="36" y="18" width="48" height="18"/><circle cx="44" cy="50" r="6"/><circle cx="60" cy="50" r="6"/><circle cx="76" cy="50" r="6"/><path class="thin" d="M36 66H84M36 71H84M36 76H84M36 81H84"/><path d="M34 92H86V104H34zM47 92V104M60 92V104M73 92V104"/>',
  reducer: `<path d="M82 44H114V56H82zM26 10H38V28H26z"/><path class="body" d="M20 28H88V92H20z"/><path class="body" d="M12 92H96V102H12z"/><circle cx="54" cy="60" r="25"/><circle class="body" cx="54" cy="60" r="15"/><circle cx="54" cy="60" r="8"/>${around(6, 20, 'r="2"', 54)}<path class="axis" d="M6 60H102M54 22V108"/>`,
  gearmotor:
    '<path d="M0 62H14V74H0z"/><path class="body" d="M12 30H50V94H12z"/><path class="body" d="M6 94H62V102H6z"/><path class="body" d="M50 38H98Q112 38 112 50V74Q112 86 98 86H50z"/><path class="thin" d="M56 44H98M56 50H98M56 56H98M56 62H98M56 68H98M56 74H98M56 80H98M100 38V86M20 30V94M42 30V94"/><path class="body" d="M66 38V26H88V38"/><path class="axis" d="M0 68H56"/>',
  roller:
    '<path d="M3 54H16V66H3zM104 54H117V66H104z"/><path class="body" d="M18 38H102V82H18z"/><path class="body" d="M14 42H22V78H14zM98 42H106V78H98z"/><path class="thin" d="M30 38V82M90 38V82"/><path class="axis" d="M0 60H120"/>',
  belting:
    '<path class="body" d="M50 90H114V97H50z"/><circle class="body" cx="50" cy="53" r="44"/><circle class="thin" cx="50" cy="53" r="37"/><circle class="thin" cx="50" cy="53" r="30"/><circle class="thin" cx="50" cy="53" r="23"/><circle cx="50" cy="53" r="14"/><path class="axis" d="M2 53H98M50 4V102"/>',
  'linear-bearing':
    '<path d="M3 46H117V74H3z"/><rect class="body" x="24" y="28" width="72" height="64" rx="2"/><path class="thin" d="M32 28V92M88 28V92"/><rect x="40" y="40" width="40" height="11" rx="5.5"/><rect x="40" y="69" width="40" height="11" rx="5.5"/><path class="axis" d="M0 60H120"/>',
  rail: '<path class="body" d="M4 58H116V86H4z"/><path class="thin" d="M4 66H116M4 78H116"/><circle cx="16" cy="72" r="4"/><circle cx="104" cy="72" r="4"/><path class="body" d="M34 34H86V92H34z"/><path class="dark" d="M27 38H34V88H27zM86 38H93V88H86z"/><circle cx="46" cy="46" r="4"/><circle cx="74" cy="46" r="4"/><circle cx="46" cy="80" r="4"/><circle cx="74" cy="80" r="4"/>',
  oil: '<path class="body" d="M28 46Q28 36 38 36H66L90 54V104Q90 110 84 110H34Q28 110 28 104z"/><path d="M38 22H56V36H38zM70 50L80 58V76H70z"/><path d="M54 62C60 70 63 74 63 79A9 9 0 0 1 45 79C45 74 48 70 54 62z"/>',
  spray:
    '<path class="body" d="M42 42Q42 28 54 28H68Q80 28 80 42V106Q80 110 76 110H46Q42 110 42 106z"/><path d="M54 14H68V28H54z"/><path class="thin" d="M42 42H80M42 56H80M42 94H80M48 18L32 12M48 21H30M48 24L32 30"/><path class="axis" d="M61 6V116"/>',
  fitting:
    '<path class="body" d="M48 20Q48 10 60 10T72 20L67 32H53z"/><path d="M53 32H67V44H53zM46 64H74V102L69 110H51L46 102z"/><path class="body" d="M36 44H84V64H36z"/><path class="thin" d="M50 44V64M70 44V64M46 70L74 74M46 78L74 82M46 86L74 90M46 94L74 98"/><path class="axis" d="M60 3V117"/>',
  'o-ring':
    '<ellipse class="body" cx="60" cy="60" rx="52" ry="36"/><ellipse cx="60" cy="60" rx="38" ry="23"/><ellipse class="thin" cx="60" cy="59" rx="45" ry="29.5"/><path class="axis" d="M2 60H118M60 16V104"/>',
  'mechanical-seal':
    '<path d="M3 48H117V72H3z"/><path class="dark" d="M18 28H32V92H18z"/><path class="body" d="M34 34H46V86H34zM82 30H102V90H82z"/><path class="thin" d="M46 36L55 84 64 36 73 84 82 36"/><path class="axis" d="M0 60H120"/>',
  gasket: `<circle class="body" cx="60" cy="60" r="51"/>${around(8, 40, 'r="5"')}<circle cx="60" cy="60" r="27"/><path class="axis" d="M3 60H117M60 3V117"/>`,
  cylinder:
    '<path d="M84 55H108V65H84zM22 28H32V38H22zM66 28H76V38H66z"/><path class="body" d="M12 40H80V80H12z"/><path class="body" d="M6 36H20V84H6zM74 36H88V84H74z"/><path class="thin" d="M20 46H74M20 74H74"/><circle class="body" cx="110" cy="60" r="8"/><circle cx="110" cy="60" r="3.5"/><path class="axis" d="M0 60H120"/>',
  valve:
    '<path d="M54 28H66V46H54z"/><path class="dark" d="M50 18H110V28H50z"/><path class="body" d="M20 54H38L46 44H74L82 54H100V86H82L74 96H46L38 86H20z"/><path class="body" d="M8 48H24V92H8zM96 48H112V92H96z"/><path class="thin" d="M8 62H24M8 78H24M96 62H112M96 78H112"/><path class="axis" d="M0 70H120M60 10V104"/>',
  filter:
    '<path d="M16 28H104V44H16z"/><path d="M46 8H74V20H46z"/><path class="body" d="M28 20H92V52H28z"/><path class="body" d="M36 52H84V92Q84 102 74 102H46Q36 102 36 92z"/><path d="M47 58H73V86H47z"/><path class="thin" d="M47 64H73M47 70H73M47 76H73M47 82H73"/><path d="M55 102H65V112H55z"/><path class="axis" d="M8 36H112"/>',
  hose: '<path class="tube" d="M112 102H60A42 42 0 1 1 102 60A27 27 0 1 1 60 33"/><path class="bore" d="M112 102H60A42 42 0 1 1 102 60A27 27 0 1 1 60 33"/><path class="dark" d="M104 93H116V111H104z"/>',
  'hose-fitting':
    '<path d="M68 44H112V76H68z"/><path class="body" d="M48 32H70V88H48z"/><path class="thin" d="M48 48H70M48 72H70M76 44V76M82 44V76M88 44V76M94 44V76M100 44V76M106 44V76"/><path class="body" d="M48 50L38 44V51L26 45V52L10 47V73L26 68V75L38 69V76L48 70z"/><path class="axis" d="M2 60H118"/>',
  pump: `<path class="body" d="M66 18H92V66H66z"/><path class="body" d="M61 10H97V19H61z"/><path class="body" d="M24 92H80L88 106H16z"/><circle class="body" cx="52" cy="60" r="40"/><circle class="thin" cx="52" cy="60" r="33"/><circle cx="52" cy="60" r="19"/><circle cx="52" cy="60" r="11"/>${around(6, 26, 'r="2.2"', 52)}<path class="axis" d="M6 60H100M52 14V112"/>`,
  'gear-pump': `<path class="body" d="M26 40A34 34 0 0 1 94 40V80A34 34 0 0 1 26 80z"/><path d="${toothed(11, 19, 13, 0.45, 42)}"/><path d="${toothed(11, 21, 14, 0.45, 78)}"/><circle cx="60" cy="42" r="5"/><circle cx="60" cy="78" r="5"/><path d="M8 54H26V66H8zM94 54H112V66H94z"/><path class="axis" d="M2 60H118M60 2V118"/>`,
  bolt: '<path class="body" d="M30 12H90V38H30z"/><path d="M46 38H74V104L69 110H51L46 104z"/><path class="thin" d="M48 12V38M72 12V38M46 58L74 62M46 65L74 69M46 72L74 76M46 79L74 83M46 86L74 90M46 93L74 97M46 100L74 104"/><path class="axis" d="M60 4V118"/>',
  nut: '<path class="body" d="M60 10L103 35V85L60 110 17 85V35z"/><circle class="thin" cx="60" cy="60" r="40"/><circle cx="60" cy="60" r="26"/><circle class="thin" cx="60" cy="60" r="22" stroke-dasharray="100 40"/><path class="axis" d="M3 60H117M60 3V117"/>',
  'retaining-ring':
    '<path class="tube slim" d="M47 98A42 42 0 1 1 73 98"/><path class="bore slim" d="M47 98A42 42 0 1 1 73 98"/><circle class="body" cx="46" cy="100" r="9"/><circle cx="46" cy="100" r="3"/><circle class="body" cx="74" cy="100" r="9"/><circle cx="74" cy="100" r="3"/><path class="axis" d="M6 58H114M60 6V114"/>',
  glove:
    '<path class="body" d="M36 110V74L20 54Q15 46 22 43 28 41 32 47L42 60V24Q42 18 47.5 18T53 24V52 18Q53 12 58.5 12T64 18V52 21Q64 15 69.5 15T75 21V54 31Q75 26 80 26T85 31V78Q85 88 80 94V110z"/><path class="thin" d="M36 96H80M36 103H80"/>',
  glasses:
    '<path class="thin" d="M12 48L4 36M108 48L116 36"/><path class="body" d="M10 46H50Q56 46 55 54C53 72 48 82 34 82S10 70 10 46zM110 46H70Q64 46 65 54C67 72 72 82 86 82S110 70 110 46z"/><path d="M55 51Q60 46 65 51V56Q60 51 55 56z"/><path class="thin" d="M20 60L32 52M24 68L44 54M78 60L90 52M82 68L102 54"/>',
  'ear-plug':
    '<path class="thin" d="M36 74C36 112 84 112 84 74"/><path class="body" d="M22 62V34Q22 16 36 16T50 34V62zM70 62V34Q70 16 84 16T98 34V62z"/><path d="M29 62H43V76H29zM77 62H91V76H77z"/><path class="thin" d="M22 48H50M70 48H98"/>',
  wrench:
    '<g transform="rotate(45 60 60)"><path class="body" d="M53 28H67V92H53z"/><path class="thin" d="M60 36V84"/><circle class="body" cx="60" cy="104" r="17"/><path d="M60 94L68.7 99V109L60 114 51.3 109V99z"/><path class="body" d="M50 -8V12H70V-8Q84 0 82 14 80 28 67 32H53Q40 28 38 14 36 0 50 -8z"/></g>',
  puller:
    '<path d="M55 6H65V92L60 100 55 92z"/><path class="thin" d="M55 12L65 15M55 19L65 22M55 44L65 47M55 51L65 54M55 58L65 61M55 65L65 68M55 72L65 75M55 79L65 82"/><path class="body" d="M22 26H98V40H22z"/><path class="body" d="M18 36H30V92H42V104H18zM102 36H90V92H78V104H102z"/><circle cx="24" cy="33" r="3"/><circle cx="96" cy="33" r="3"/><path class="axis" d="M60 0V116"/>',
  drill:
    '<path d="M51 6H69V40H51z"/><path class="body" d="M49 40H71V98L60 114 49 98z"/><path class="thin" d="M49 44C66 46 71 54 71 62M49 56C66 58 71 66 71 74M49 68C66 70 71 78 71 86M49 80C66 82 71 90 71 98M49 92C58 93 64 98 66 104"/><path class="axis" d="M60 0V118"/>',
};

/** A part together with its mirror image below the axis. */
function mirrored(part: string): string {
  // The matrix keeps x and turns y into 120 - y, so the axis at 60 stays in place: in the tapered
  // drawing the edges at 8 and 50 come back at 112 and 70. The part has to consist of whole
  // elements and lie above 60, or it would overlap its own image. The image is written second and
  // is painted over the first where they meet. The 120 is the height of the field and has to
  // change with it.
  return `${part}<g transform="matrix(1 0 0 -1 0 120)">${part}</g>`;
}

/** Circles in a ring. */
function around(count: number, radius: number, size: string, x = 60): string {
  // The ring's centre is always at y 60; only x can be moved, as for the pump at 52. `size` goes
  // into the tag as it stands, so it must be a complete attribute such as r="5", quotes included.
  // The gasket's 8 circles at radius 40 begin at 100 60 and go on with 88.3 88.3. The join matters
  // because an array in a template string would bring commas between the tags. Gaps are up to the
  // caller: 20 needles at radius 38 are 11.9 apart, enough for a diameter of 9.6.
  return directions(count)
    .map(([cos, sin]) => `<circle cx="${round(x + radius * cos)}" cy="${round(60 + radius * sin)}" ${size}/>`)
    .join('');
}

/** The outline of a toothed wheel; `width` is a tooth's share of its place. */
function toothed(count: number, tip: number, root: number, width: number, y = 60): string {
  // Half of the place that one tooth takes up, in radians, so that a tooth can be measured to both
  // sides of its middle. 18 teeth have 20 degrees each and a step of 10; 6 teeth have 60 and a
  // step of 30. The count has to be at least 1.
  const step = Math.PI / count;
  // One list for each tooth with four points in it, in the order in which the pen passes them; the
  // sprocket's 18 teeth make 72 points. The order counts, since the outline goes straight from
  // point to point.
  const corners = Array.from({ length: count }, (_, tooth) => {
    // Tooth 0 points to the right, at angle 0. As y grows downwards in SVG, rising angles go
    // clockwise on the screen: with 6 teeth the middles lie at 0, 60, 120 and so on up to 300
    // degrees, and tooth 3 points to the left.
    const middle = 2 * step * tooth;
    // From the start of the tooth's place to its end: with a step of 10 degrees and a width of
    // 0.3, tooth 0 has its corners at -10, -3, 3 and 10. The width has to lie between 0, where the
    // tip is a point, and 1, where the flanks run straight towards the centre; beyond 1 the
    // corners change their order and the outline crosses itself. The last angle of a tooth is the
    // first of the next, so the outline has no gap.
    const angles = [-1, -width, width, 1].map((share) => middle + share * step);
    // The position in the list is needed along with the angle, for the angle alone does not tell
    // whether a corner belongs to the foot or the tip of the tooth.
    return angles.map((angle, corner) => {
      // The outer two corners lie at the root, the inner two at the tip. Neighbours share their
      // root points, so the gap between two teeth is a notch without a flat floor. `tip` is to be
      // the larger radius, as with 53 and 42 for the sprocket.
      const radius = corner === 0 || corner === 3 ? root : tip;
      // The sprocket's first tooth comes to 101.4 52.7, 112.9 57.2, 112.9 62.8 and 101.4 67.3. The
      // centre is fixed at 60 across and can be moved up or down only, which the gear pump uses
      // for two wheels at 42 and 78. These are 36 apart while their tips reach 19 and 21, so the
      // rims overlap by 4 and the teeth reach into each other's notches. The space keeps x and y
      // apart in the path.
      return `${round(60 + radius * Math.cos(angle))} ${round(y + radius * Math.sin(angle))}`;
    });
  });
  // flat() turns the lists of the teeth into one list of points, and L, for a straight line, goes
  // between each two: M101.4 52.7L112.9 57.2 and so on. The last point falls on the first again,
  // at 350 and -10 degrees for the sprocket, and z closes the shape there. What comes back is only
  // the data for a d attribute; the caller writes the path element around it.
  return `M${corners.flat().join('L')}z`;
}

/**
 * Points on a circle of radius 1 around the origin, spaced evenly, each as x and y. The caller
 * multiplies by its radius and adds its centre. Rounding has to wait until after that, or an error
 * of 0.05 would grow to 2 at a radius of 40.
 */
function directions(count: number): [number, number][] {
  // There are no elements to map, just a length, so the first argument is undefined and the index
  // does the work. A count of 0 gives an empty list, and so a ring without circles.
  return Array.from({ length: count }, (_, index) => {
    // Dividing by the count, not by one less, keeps the last direction from falling on the first:
    // 8 directions go in steps of 45 degrees from 0 to 315, and 360 is left out.
    const angle = (2 * Math.PI * index) / count;
    // The order is the one in which around() takes the pair apart: cosine for x, sine for y.
    // Swapped, the ring would start at the bottom and run the other way. A quarter turn gives a
    // cosine of about 6e-17 in place of 0, which round() removes later.
    return [Math.cos(angle), Math.sin(angle)];
  });
}

/**
 * Keeps one decimal, a tenth of a unit on a field of 120, which makes for short markup. A
 * coordinate moves by 0.05 at most.
 */
function round(value: number): number {
  // 88.284 becomes 882.84, then 883, then 88.3. Dividing by 10 gives the number nearest to the
  // decimal, which prints with one digit after the point; multiplying by 0.1 instead would print
  // 0.30000000000000004 for 3. Whole results print without a point, such as 60. Halves go towards
  // the positive side, so -0.25 becomes -0.2.
  return Math.round(value * 10) / 10;
}

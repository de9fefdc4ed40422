/** The restaurant's and the shop's goods, group by group: "name price", with a star where the kitchen cooks it. */
export interface MenuGroup {
  /**
   * Ties the demo together: a group button carries it as objectId, a product button finds its
   * colour by comparing it with the product's productGroupId, and generated products take it as
   * their group. It has to be unique, because that search stops at the first match, and a second
   * group with the same number would never lend its colour.
   */
  gid: number;
  /**
   * Shown unchanged on group buttons. The large data also builds product names from it: index 0
   * becomes "Starters no. 1", and after all 26 groups have had their turn, index 26 becomes
   * "Starters no. 27".
   */
  name: string;
  /**
   * The number of a master group, which decides the panel that gets a button for this group.
   * Extras and Deposits leave it out and so have no group button. A number that no panel asks for
   * would make a group disappear from the panels in the same way, without an error.
   */
  master?: number;
  /**
   * The rate in percent, one for the whole group, so goods with another rate need another group:
   * soft drinks and beer are both under Drinks but can't share an entry. Gift cards and deposits
   * have 0, which is a rate and not a missing value, so a plain truthiness test would confuse the
   * two.
   */
  vat: number;
  /** What the name on a narrow button is cut to is up to the till; a few have a short name of their own. */
  goods: string;
  /**
   * What the price is for when goods are sold by weight: with "kg", "Apples 3.40" means 3.40 a
   * kilogram. Cheese and cold cuts and Fruit and vegetables set it, the other groups don't.
   * Generated products don't look at it and are sold by "pcs" in whatever group they land.
   */
  unit?: string;
  /** Where its orders come out: 1 the kitchen, 2 the bar. */
  printer?: 1 | 2;
  /**
   * Becomes the backgroundColor of the group's button and of its products' buttons, so a panel
   * that mixes groups still shows which goods belong together. The Lunch button among the
   * favourites repeats the colour of group 15 as its own text, so a new colour for Lunch has to be
   * set in both places.
   */
  color: string;
}

/**
 * Used by all the food groups, the extras, coffee and soft drinks, and the pantry's groups of
 * things to eat. The groups refer to the constant, so a new rate is set here once.
 */
const MEALS = 13.5;
/**
 * Used by beer, wine, cocktails and spirits, and in the shop by Drinks to take home and Gifts. The
 * rate follows the group and not the single item, so moving an item to another group can change
 * its rate.
 */
const GOODS = 25.5;

/**
 * The three master numbers appear as `master` in the menu and as productGid in `masterGroups`, and
 * the keyboards pick their groups by them. They aren't panel numbers: Food is master 1, but its
 * buttons are on panel 2.
 */
export const FOOD = 1;
export const DRINKS = 2;
export const PANTRY = 3;
/**
 * A gid and not a master number, unlike the three above; the group itself is under PANTRY.
 */
const GIFT_CARDS = 37;
/**
 * The gid of a group without a master. Some of its goods cost 0, such as "Fries on the side 0", so
 * a price of 0 has to count as a price and not as a missing one.
 */
export const EXTRAS = 40;
/**
 * Also a gid without a master. The function panel uses 90 too, for the payment type Card, but that
 * is another numbering and the two don't meet.
 */
export const DEPOSITS = 90;

/**
 * Each `master` in the menu has to be among these. Their numbers stay below 10, where the gids
 * begin, so a master group and a group never share one.
 */
export const masterGroups = [
  { productGid: FOOD, productGroupName: 'Food' },
  { productGid: DRINKS, productGroupName: 'Drinks' },
  { productGid: PANTRY, productGroupName: 'Pantry' },
];

/**
 * In `goods` a semicolon ends an entry and the last word is the price. Names may hold commas and
 * numbers, so only the last space separates the two: "Grilled sirloin 200 g 29.80" is "Grilled
 * sirloin 200 g" at 29.80, and "Gift card 25 25.00" is "Gift card 25" at 25. Line breaks come
 * after a semicolon, so an entry can begin with white space that isn't part of its name. Keyboards
 * and gift cards refer to goods by their full name, so renaming one here means renaming it there
 * too.
 */
export const menu: MenuGroup[] = [
  {
    gid: 10,
    name: 'Starters',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#f4c095',
    goods: `Sourdough and brown butter 5.50; Marinated olives 4.90; Beetroot carpaccio 9.80; Smoked salmon tartare 12.90;
      Grilled prawns 13.50; Chicken liver parfait 10.40; Burrata and tomatoes 12.20; Crispy squid 11.60;
      Mushroom croquettes 9.40; Steak tartare 14.80; Oysters, half a dozen 19.50; Charcuterie board 17.90`,
  },
  {
    gid: 11,
    name: 'Soups and salads',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#b7d8a8',
    goods: `Creamy salmon soup 13.90; Roasted tomato soup 9.60; Pea soup with mint 8.90; Soup of the day 8.50;
      Caesar salad 14.50; Caesar salad with chicken 16.90; Goat's cheese salad 15.40; Niçoise 16.80; Green salad 6.50;
      Warm lentil salad 12.90`,
  },
  {
    gid: 12,
    name: 'Mains',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#e79a7c',
    goods: `Pan-fried pike-perch 26.50; Grilled sirloin 200 g 29.80; Ribeye 300 g 38.90; Slow-cooked lamb shank 27.90;
      Roast half chicken 21.90; Duck breast with cherries 28.60; Moules marinière 22.40; Catch of the day 25.00;
      Pumpkin risotto 18.90; Aubergine parmigiana 17.90; Celeriac schnitzel 18.40; Reindeer stew 26.20;
      Wild mushroom pie 19.20; Cod in brown butter 25.80`,
  },
  {
    gid: 13,
    name: 'Burgers',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#e8b04b',
    goods: `Harbour burger 16.90; Cheeseburger 16.40; Blue cheese burger 17.80; Chicken burger 16.20; Fish burger 16.80;
      Halloumi burger 15.90; Bean burger 15.20; Double smash burger 18.90`,
  },
  {
    gid: 14,
    name: 'Pizza and pasta',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#f2a65a',
    goods: `Margherita 13.50; Marinara 12.20; Four cheeses 15.80; Spicy salami 15.90; Ham and artichoke 15.60;
      Prawn and rocket 17.20; Mushroom and thyme 14.90; Calzone 16.20; Spaghetti carbonara 15.80;
      Tagliatelle with ragù 16.90; Gnocchi with pesto 15.20; Seafood linguine 19.80; Mac and cheese 13.40`,
  },
  {
    gid: 15,
    name: 'Lunch',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#c6dba0',
    goods: `Lunch of the day 12.70; Vegetarian lunch 11.90; Soup lunch 10.90; Salad lunch 11.90; Lunch coffee 1.50`,
  },
  {
    gid: 16,
    name: 'For children',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#a9d6e5',
    goods: `Little burger 8.90; Fish fingers 8.50; Little pasta 7.90; Pancakes with jam 6.90; Meatballs and mash 8.90`,
  },
  {
    gid: 17,
    name: 'Sides',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#d9c6a5',
    goods: `French fries 4.90; Sweet potato fries 5.60; Mashed potatoes 4.50; New potatoes 4.50; Side salad 4.90;
      Roasted vegetables 5.40; Buttered greens 4.80; Garlic bread 4.60; Rice 3.50`,
  },
  {
    gid: 18,
    name: 'Desserts',
    master: FOOD,
    vat: MEALS,
    printer: 1,
    color: '#f3b6c4',
    goods: `Crème brûlée 8.90; Chocolate fondant 9.40; Lemon tart 8.60; Cheesecake 8.80; Apple crumble 8.20;
      Sticky toffee pudding 8.90; Ice cream, one scoop 3.20; Ice cream, three scoops 7.90; Affogato 6.40;
      Cheese plate 12.90`,
  },
  {
    gid: 20,
    name: 'Coffee and tea',
    master: DRINKS,
    vat: MEALS,
    printer: 2,
    color: '#c4a484',
    goods: `Espresso 2.80; Double espresso 3.40; Americano 3.40; Cortado 3.70; Cappuccino 4.20; Flat white 4.40;
      Latte 4.60; Iced latte 5.20; Mocha 5.20; Filter coffee 3.00; Decaf 3.40; Hot chocolate 4.80; Black tea 3.20;
      Green tea 3.20; Earl Grey 3.20; Peppermint tea 3.20; Chai latte 4.90`,
  },
  {
    gid: 21,
    name: 'Soft drinks',
    master: DRINKS,
    vat: MEALS,
    printer: 2,
    color: '#9ad1d4',
    goods: `Still water 0.5 l 3.50; Sparkling water 0.5 l 3.50; Cola 4.20; Cola without sugar 4.20; Lemonade 4.40;
      Ginger beer 4.80; Tonic water 4.00; Apple juice 4.20; Orange juice 4.60; Tomato juice 4.20;
      Elderflower spritz 5.20; Kombucha 5.60; Iced tea 4.60`,
  },
  {
    gid: 22,
    name: 'Beer and cider',
    master: DRINKS,
    vat: GOODS,
    printer: 2,
    color: '#f6d26b',
    goods: `House lager 0.3 l 5.20; House lager 0.5 l 7.40; Pale ale 0.5 l 8.20; Wheat beer 0.5 l 8.20; Stout 0.5 l 8.40;
      IPA 0.33 l 7.60; Sour beer 0.33 l 7.90; Dry cider 0.5 l 7.60; Pear cider 0.5 l 7.60; Alcohol-free lager 0.33 l 5.40;
      Alcohol-free IPA 0.33 l 5.80`,
  },
  {
    gid: 23,
    name: 'Wine by the glass',
    master: DRINKS,
    vat: GOODS,
    printer: 2,
    color: '#d98c9f',
    goods: `House white 12 cl 7.20; House red 12 cl 7.20; Riesling 12 cl 8.90; Chablis 12 cl 11.40; Albariño 12 cl 9.60;
      Pinot noir 12 cl 9.80; Rioja 12 cl 9.20; Malbec 12 cl 8.90; Provence rosé 12 cl 9.20; Prosecco 12 cl 8.20;
      Champagne 12 cl 14.90; Port 8 cl 7.60`,
  },
  {
    gid: 24,
    name: 'Wine by the bottle',
    master: DRINKS,
    vat: GOODS,
    printer: 2,
    color: '#b5647c',
    goods: `House white, bottle 38.00; House red, bottle 38.00; Riesling, bottle 49.00; Chablis, bottle 64.00;
      Albariño, bottle 54.00; Pinot noir, bottle 56.00; Rioja, bottle 52.00; Malbec, bottle 49.00;
      Provence rosé, bottle 52.00; Prosecco, bottle 45.00; Champagne, bottle 89.00`,
  },
  {
    gid: 25,
    name: 'Cocktails',
    master: DRINKS,
    vat: GOODS,
    printer: 2,
    color: '#f08a8a',
    goods: `Aperitivo spritz 11.50; Negroni 12.50; Old fashioned 13.00; Espresso martini 12.80; Margarita 12.50;
      Mojito 12.20; Whisky sour 12.50; Dry martini 13.00; Gin and tonic 11.00; Moscow mule 11.80; Bloody Mary 11.80;
      Virgin mojito 8.20; Virgin mule 7.90`,
  },
  {
    gid: 26,
    name: 'Spirits',
    master: DRINKS,
    vat: GOODS,
    printer: 2,
    color: '#b39ddb',
    goods: `Vodka 4 cl 7.20; Gin 4 cl 8.40; White rum 4 cl 7.80; Dark rum 4 cl 8.90; Bourbon 4 cl 9.20;
      Single malt 4 cl 12.40; Cognac 4 cl 11.80; Calvados 4 cl 10.20; Aquavit 4 cl 8.40; Limoncello 4 cl 6.90`,
  },
  {
    gid: 30,
    name: 'Bread and pastry',
    master: PANTRY,
    vat: MEALS,
    color: '#e6c79c',
    goods: `Sourdough loaf 6.20; Rye loaf 5.40; Baguette 3.20; Seeded rolls, four 4.80; Croissant 2.90;
      Almond croissant 3.90; Cinnamon bun 3.60; Cardamom bun 3.60; Blueberry pie, slice 4.20; Carrot cake, slice 4.60;
      Oat cookies, six 5.40`,
  },
  {
    gid: 31,
    name: 'Cheese and cold cuts',
    master: PANTRY,
    vat: MEALS,
    unit: 'kg',
    color: '#f5e6a3',
    goods: `Aged cheddar 29.90; Gruyère 38.50; Brie 26.40; Blue cheese 28.90; Goat's cheese 34.00; Manchego 35.80;
      Prosciutto 49.00; Fennel salami 39.00; Smoked ham 27.50; Olives from the barrel 18.90`,
  },
  {
    gid: 32,
    name: 'Fruit and vegetables',
    master: PANTRY,
    vat: MEALS,
    unit: 'kg',
    color: '#a7d08c',
    goods: `Apples 3.40; Pears 3.90; Plums 4.80; Tomatoes on the vine 5.60; New potatoes 2.80; Carrots 2.20; Onions 1.90;
      Lemons 3.80; Chanterelles 24.00`,
  },
  {
    gid: 33,
    name: 'Jars and tins',
    master: PANTRY,
    vat: MEALS,
    color: '#e9a178',
    goods: `Strawberry jam 6.90; Sea buckthorn jelly 7.80; Heather honey 9.80; Pickled cucumbers 5.60; Tomato sauce 5.20;
      Olive oil 0.5 l 14.90; Sea salt 4.20; Dried spaghetti 3.40; Tinned sardines 6.80; Mustard 4.90; Rhubarb chutney 6.40`,
  },
  {
    gid: 34,
    name: 'Chocolate and sweets',
    master: PANTRY,
    vat: MEALS,
    color: '#c19a8b',
    goods: `Dark chocolate 70 % 5.40; Milk chocolate 4.90; Sea salt caramel 5.60; Liquorice 4.20; Truffles, nine 14.90;
      Marzipan bar 3.80; Nougat 6.20`,
  },
  {
    gid: 35,
    name: 'Drinks to take home',
    master: PANTRY,
    vat: GOODS,
    color: '#8fc1e3',
    goods: `Bottled house lager 3.90; Bottled pale ale 4.40; Bottled dry cider 4.20; Bottled lemonade 3.20;
      Bottled sparkling water 1.90; Bottled apple juice 3.80`,
  },
  {
    gid: 36,
    name: 'Gifts',
    master: PANTRY,
    vat: GOODS,
    color: '#c8b6e2',
    goods: `Tea towel 12.00; Enamel mug 16.50; Cookbook 34.00; Beeswax candle 18.00; Linen apron 42.00; Canvas bag 9.50;
      Postcard 1.80`,
  },
  {
    gid: GIFT_CARDS,
    name: 'Gift cards and visits',
    master: PANTRY,
    vat: 0,
    color: '#e2b6c8',
    goods: `Gift card 25 25.00; Gift card 50 50.00; Paper gift card 20.00; Brewery tour ticket 12.00; Sauna visit 10.00;
      Ten sauna visits 90.00; A month of sauna 120.00; Rest of a gift card 0`,
  },
  {
    gid: EXTRAS,
    name: 'Extras',
    vat: MEALS,
    printer: 1,
    color: '#cccccc',
    goods: `Extra cheese 1.80; Bacon 2.40; Fried egg 2.00; Avocado 2.90; Jalapeños 1.20; Gluten-free bun 1.50;
      Béarnaise 2.60; Pepper sauce 2.60; Aioli 1.60; Oat milk 0.60; Extra shot 0.90; Whipped cream 0.80;
      Fries on the side 0; Salad on the side 0; Mash on the side 0; Sweet potato fries on the side 1.50`,
  },
  {
    gid: DEPOSITS,
    name: 'Deposits',
    vat: 0,
    color: '#bdbdbd',
    goods: `Bottle deposit 0.20; Can deposit 0.15; Crate deposit 3.20`,
  },
];
